using System.Net;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Notices;
using Lumo.Server.People;
using Lumo.Server.Storage;

namespace Lumo.Server.Posts;

/// <summary>Makes posts of uploaded pictures and films.</summary>
internal sealed class PublishRoutes(Backend backend) : IArea
{
    const int MostStickerCharacters = 2000, MostShootTypeCharacters = 100, MostCovers = 9;
    const int MostDaysInDrafts = 30;
    const string NoCover = "without thumbnail";

    /// <summary>How the client's names of shoots in a room begin.</summary>
    const string ShotTogether = "MULTI_";

    public void Map(RouteTable routes) => routes.Post("/stream/send", Send);

    async Task<object?> Send(Call call)
    {
        // First, since a text full of links and topics takes long to read.
        backend.Pace.Require(Doing.Publish, call.Me);
        var (type, audience) = (call.Choice<PostType>("type"), call.Choice<Audience>("visible"));
        var caption = Caption.Read(backend, Decoded(call, "word"), call.Items("topicList"));
        var stickers = backend.UserText.Public(Decoded(call, "stickersContent"), MostStickerCharacters);
        var shootType = UserText.Clean(call.Text("shootType"), MostShootTypeCharacters, oneLine: true);

        var (stream, cover) = (call.Text("stream"), call.Text("thumbnail"));
        Refusal.Unless(stream != "", "postFile");
        if (cover == NoCover) cover = "";
        Refusal.Unless(cover.Count(';') < MostCovers, "full");
        var film = type == PostType.Video ? backend.Objects.FilmOf(call.Me, stream) : null;
        if (film != null && cover == "") cover = await backend.Area<Films>().CoverAsync(call.Me, film);

        var post = backend.Db.Write(sql =>
        {
            if (type == PostType.Photo) backend.Objects.PictureOf(sql, call.Me, stream, present: "");
            foreach (var picture in cover.Split(';')) backend.Objects.PictureOf(sql, call.Me, picture, present: "");
            if (film != null) ObjectStore.KeepFilm(sql, film);

            // Who got no answer asks again, perhaps in other words: that must not make a second post of the same work.
            var present = sql.Number(
                "SELECT coalesce(max(id), 0) FROM post WHERE account = ?1 AND stream = ?2 AND status <> 0", call.Me, stream);
            if (present > 0)
            {
                Topics.Detach(sql, present);
                sql.Run("UPDATE post SET word = ?2, stickers = ?3, visible = ?4, updated = ?5 WHERE id = ?1",
                    present, caption.Text, stickers, (int)audience, backend.Now);
                sql.Run("UPDATE notice SET taken_back = 1 WHERE actor = ?1 AND post = ?2 AND type = ?3",
                    call.Me, present, (int)NoticeType.Mention);
                Name(sql, call.Me, present, caption);
                return present;
            }

            var id = sql.Insert("""
                INSERT INTO post
                    (account, type, word, stickers, stream, thumbnail, visible, shoot_type, created, updated)
                VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?9)
                """, call.Me, (int)type, caption.Text, stickers, stream, cover, (int)audience, shootType, backend.Now);
            Name(sql, call.Me, id, caption);
            backend.Deeds.Note(sql, Deed.Publish, call.Me, id);
            if (shootType.StartsWith(ShotTogether, StringComparison.Ordinal) && HasMetOthers(sql, call.Me))
            {
                backend.Deeds.Note(sql, Deed.ShootTogether, call.Me, id);
            }

            return id;
        });
        if (film != null) backend.Area<MarkedCopies>().Begin(call.Me, film);
        return post;
    }

    bool HasMetOthers(Sql sql, long account) => sql.Any("SELECT 1 FROM account WHERE id = ?1 AND shot_with_others > ?2",
        account, backend.Now - Backend.Days(MostDaysInDrafts));

    /// <summary>The post stands under its topics, and those who are named in it hear of that.</summary>
    void Name(Sql sql, long author, long post, Caption caption)
    {
        foreach (var topic in caption.Topics) Topics.Attach(sql, post, topic);
        foreach (var person in caption.People.Where(person => PostReader.IsVisible(sql, person, post)))
        {
            backend.Notifier.Tell(sql, person, NoticeType.Mention, author, post);
        }
    }

    /// <summary>The client encodes these once more than other fields.</summary>
    static string Decoded(Call call, string field)
    {
        var text = WebUtility.UrlDecode(call.Text(field));
        Refusal.Unless(!text.Contains('\uFFFD'), "unreadable");
        return text;
    }
}
