using System.Globalization;
using System.Net;
using System.Text.Json.Nodes;
using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.People;

namespace Lumo.Server.Http;

/// <summary>
/// One request. Its readers refuse what is missing or out of range, so a handler sees checked values only.
/// </summary>
internal sealed class Call(Backend backend, HttpContext http, string site, string path)
{
    public const int LastPageNumber = 1_000_000;

    const int FirstOverseaChannel = 20000;
    const int LargestPage = 100;

    public HttpContext Http => http;
    public string Method => http.Request.Method;

    /// <summary>The host without the suffix; empty when the server was called by its bare address.</summary>
    public string Site => site;

    public string Path => path;

    /// <summary>Takes back what the handler has done for an answer that the client does not get.</summary>
    public Action? Lost { get; set; }

    /// <summary>Query and form together.</summary>
    public Dictionary<string, string> Fields { get; set; } = [];

    /// <summary>Set for the application server whenever a live token came along.</summary>
    public Caller? Caller { get; set; }

    /// <summary>The caller's account, on routes that need one.</summary>
    public long Me => Caller!.Id;

    /// <summary>The one that the user has chosen, else that of the channel's region.</summary>
    public Language Language => Header("lumo-language") is { Length: > 0 } tag
        ? LanguageOf(tag)
        : LanguageOf(Channel);

    /// <summary>Things cost dollars there, and yuan on the mainland.</summary>
    public bool IsOversea => Channel >= FirstOverseaChannel;

    /// <summary>A plain download says nothing about its user.</summary>
    public bool TellsLanguage => Header("lumo-language") != "" || Header("lumo-app-channel") != "";

    int Channel => int.TryParse(Header("lumo-app-channel"), out var channel) ? channel : 0;

    /// <summary>Of the server: the caller's, or that of all at this address who are not signed in.</summary>
    public Share Share => Caller is { } caller ? backend.Shares.Of(caller.Id) : backend.Shares.Of(http.Connection.RemoteIpAddress);

    public Asker Asker => new(Me, Language);

    /// <summary>Where the caller is.</summary>
    public string Address => $"{http.Connection.RemoteIpAddress}";

    /// <summary>Who calls this machine by one of its own addresses comes from the same one.</summary>
    public bool IsFromThisMachine =>
        http.Connection is { RemoteIpAddress: { } from } way && (IPAddress.IsLoopback(from) || from.Equals(way.LocalIpAddress));

    /// <summary>Only a <see cref="Rule"/> sets it.</summary>
    public bool ComesTwice { get; set; }

    public string Header(string name) => http.Request.Headers[name].ToString();

    public void SetHeader(string name, string value) => http.Response.Headers[name] = value;

    public static Language LanguageOf(string tag) =>
        tag.StartsWith("zh", StringComparison.OrdinalIgnoreCase) ? Language.Chinese : Language.English;

    public static Language LanguageOf(int channel) =>
        channel >= FirstOverseaChannel ? Language.English : Language.Chinese;

    /// <summary>A sentence of <c>messages.txt</c> in the caller's language.</summary>
    public string Say(string name, params object[] values) => backend.Messages.Text(name, Language, values);

    /// <summary>None when the field is absent.</summary>
    public string? Optional(string name) => Fields.GetValueOrDefault(name);

    /// <summary>Empty when the field is absent.</summary>
    public string Text(string name) => Optional(name) ?? "";

    public long Id(string name) => Number(name, 1, int.MaxValue);

    public int Number(string name, int least, int most) =>
        OptionalNumber(name, least, most) ?? throw new Refusal("badValue");

    /// <summary>None when the field is absent or empty.</summary>
    public int? OptionalNumber(string name, int least, int most) =>
        Text(name) is { Length: > 0 } text ? Parse(text, least, most) : null;

    public T Choice<T>(string name) where T : struct, Enum
    {
        var choice = (T)Enum.ToObject(typeof(T), Number(name, 0, int.MaxValue));
        return Enum.IsDefined(choice) ? choice : throw new Refusal("badValue");
    }

    /// <summary>Texts joined by commas.</summary>
    public string[] Items(string name) =>
        Text(name).Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    /// <summary>Numbers joined by commas; those below 1 are left out.</summary>
    public List<long> Ids(string name, int most = 1000)
    {
        var items = Items(name);
        Refusal.Unless(items.Length <= most);
        return [.. items.Select(item => (long)Parse(item, int.MinValue, int.MaxValue)).Where(id => id > 0)];
    }

    /// <summary>The id after which a list goes on; none for the first page, however the client spells that.</summary>
    public long? Cursor(string name = "lastId") => OptionalNumber(name, -1, int.MaxValue) is > 0 and var id ? id : null;

    /// <summary>
    /// For lists that run newest first: ids of this page lie below it. A later page number without a cursor finds
    /// nothing.
    /// </summary>
    public long Before() => Cursor() ?? (PageNumber() > 1 ? 0 : long.MaxValue);

    /// <summary>The same for lists that run by rising ids: those of this page lie above it.</summary>
    public long After() => Cursor() ?? (PageNumber() > 1 ? long.MaxValue : 0);

    public int PageNumber() => Math.Max(1, OptionalNumber("pageNo", 0, LastPageNumber) ?? 1);

    public int PageSize() =>
        Math.Min(LargestPage, OptionalNumber("pageSize", 1, int.MaxValue) ?? backend.Options.PageSize);

    /// <summary>The part of a list that goes by page numbers.</summary>
    public IEnumerable<T> PageOf<T>(IEnumerable<T> all) => all.Skip((PageNumber() - 1) * PageSize()).Take(PageSize());

    /// <summary>
    /// A transaction for what costs or brings something. Its answer is kept in it for who asks again, so that not even a
    /// kill between the two has it done twice.
    /// </summary>
    public object Once(Func<Sql, object> change)
    {
        var number = Header(Repeats.Header);
        if (!Repeats.IsNumber(number)) return backend.Db.Write(change);

        return backend.Db.Write(sql =>
        {
            var known = sql.Text("SELECT answer FROM booked WHERE account = ?1 AND path = ?2 AND number = ?3",
                Me, Path, number);
            if (known != null) return JsonNode.Parse(known)!;

            var answer = change(sql);
            sql.Run("INSERT OR REPLACE INTO booked (account, path, number, answer) VALUES (?1, ?2, ?3, ?4)",
                Me, Path, number, Replies.JsonText(answer));
            return answer;
        });
    }

    /// <summary>
    /// A handler keeps its thread while it reads or writes, or waits for who writes. Each account keeps one, or everybody else
    /// would wait for those that have them all.
    /// </summary>
    public async Task<T> InTurn<T>(Func<T> handle) where T : Task
    {
        var turn = Share.Turn;
        await turn.WaitAsync(http.RequestAborted);
        try
        {
            return handle();
        }
        finally
        {
            turn.Release();
        }
    }

    static int Parse(string text, int least, int most)
    {
        var isNumber = int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number);
        Refusal.Unless(isNumber && number >= least && number <= most);
        return number;
    }
}
