using Lumo.App.Data;

namespace Lumo;

/// <summary>One row of the block list.</summary>
/// <param name="lastId">The cursor for the page after this row.</param>
public record BlackListCellData(UserDataSingleInstanced user, long lastId);
