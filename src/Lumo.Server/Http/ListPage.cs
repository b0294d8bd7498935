namespace Lumo.Server.Http;

/// <summary>The form in which banners and pop-ups travel.</summary>
internal sealed record ListPage(
    IReadOnlyList<object> Data, string LastId = "noMore", string Code = "0", string Desc = "");
