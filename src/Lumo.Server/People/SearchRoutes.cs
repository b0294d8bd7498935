using System.Text.Json;
using Lumo.Server.Http;

namespace Lumo.Server.People;

/// <summary>Finding people by a part of their name or by their whole public number. Who has just this name comes first.</summary>
internal sealed class SearchRoutes(Backend backend) : IArea
{
    public void Map(RouteTable routes) => routes.Get("/search/user", Search);

    object Search(Call call)
    {
        // Some write the name as it stands in a post.
        var text = UserText.Key(call.Text("name")).TrimStart('@', ' ');
        if (text == "") return Array.Empty<object>();

        // The names of residents stand in the catalogue, in two languages.
        var residents = JsonSerializer.Serialize(backend.Residents.Named(text, call.Language));
        return backend.Db.Read(sql =>
        {
            var (named, after) = (backend.Accounts.Find(sql, text), call.After());
            var found = Find("id = ?6 AND ?2 = 0", after).Concat(Find("id > ?2 AND id <> ?6", after == named ? 0 : after));
            return found.Take(call.PageSize()).Select(id => backend.Profiles.Read(sql, id, call.Asker).AsRow()).ToList();

            List<long> Find(string which, long after) => sql.Rows($"""
                SELECT id FROM account WHERE {which} AND id NOT IN {Asker.Strangers} AND name <> ''
                    AND (uid = ?3 OR instr(name_key, ?3) > 0 OR id IN (SELECT value FROM json_each(?4)))
                ORDER BY id LIMIT ?5
                """, row => row.GetInt64(0), call.Me, after, text, residents, call.PageSize(), named);
        });
    }
}
