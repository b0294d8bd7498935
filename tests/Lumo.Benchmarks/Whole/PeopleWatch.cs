/*
 * Drives random visits to pages and random acts by residents, then compares what the client shows
 * with queries run straight on the backend's database. Entrance, HaveOthersAct and NextText choose
 * what happens next; CheckSaid, CheckCaptions, CheckWords and Unread judge the outcome, the first
 * three through the fault callback and Unread through the text it returns. CheckWords has to run
 * again and again while pages are open, because it also records what Unread and its own later
 * calls compare with: the notices seen and the last row of each list. Two handlers on the server's
 * events collect the posts asked for and the lines spoken.
 */
using System.Runtime.CompilerServices;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Notice;
using Lumo.App.Panel;
using Lumo.App.Search;
using Lumo.App.Topic;
using Lumo.App.UI;
using Lumo.App.User;
using Lumo.Server;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;
using Lumo.Server.People;
using Lumo.Server.Posts;
using Lumo.Server.Residents;
using Lumo.Server.World;

namespace Lumo.Benchmarks;

/// <summary>
/// Leads to the pages about people and posts, has others do something that concerns the user, and holds what the screens
/// say against what the server has.
/// </summary>
sealed class PeopleWatch
{
    /// <summary>
    /// Follows a column or value and turns it into a test. Statements that contain it are run with
    /// the user as ?1, even where nothing else in them needs that value, so a new one must keep
    /// this order.
    /// </summary>
    const string NoStranger = $"NOT IN {Asker.Strangers}";

    /// <summary>The last row of each list, in a statement whose ?1 is the user and ?2 what the list is about.</summary>
    const string
        Followed = $"SELECT target FROM follow WHERE account = ?2 AND target {NoStranger} ORDER BY id LIMIT 1",
        Followers = $"SELECT account FROM follow WHERE target = ?2 AND account {NoStranger} ORDER BY id LIMIT 1",
        Friends = $"""
            SELECT low + high - ?1 AS friend FROM friendship WHERE ?1 IN (low, high) AND friend {NoStranger}
            ORDER BY level, friend DESC LIMIT 1
            """,
        Blocked = "SELECT target FROM block WHERE account = ?1 ORDER BY id LIMIT 1",
        Notices = $"""
            SELECT id FROM notice WHERE account = ?1 AND type = ?2 AND taken_back = 0 AND actor {NoStranger} ORDER BY id LIMIT 1
            """,
        Requests = $"SELECT id FROM friend_request WHERE target = ?1 AND account {NoStranger} ORDER BY id LIMIT 1",
        Comments = $"SELECT id FROM comment WHERE post = ?2 AND parent IS NULL AND account {NoStranger} ORDER BY id LIMIT 1",
        Replies = $"SELECT id FROM comment WHERE parent = ?2 AND account {NoStranger} ORDER BY id LIMIT 1",
        Newest = $"""
            SELECT id FROM post p WHERE {PostReader.Visible} AND id NOT IN (SELECT post FROM post_mute WHERE account = ?1)
            ORDER BY id LIMIT 1
            """,
        OfFollowed = $"""
            SELECT id FROM post p WHERE {PostReader.Visible} AND account IN (SELECT target FROM follow WHERE account = ?1)
            ORDER BY id LIMIT 1
            """,
        Topics = "SELECT id FROM topic WHERE ?1 > 0 AND uses > 0 AND instr(lower(text), ?2) > 0 ORDER BY id DESC LIMIT 1",
        OfTopic = $"""
            SELECT id FROM post p WHERE {PostReader.Visible} AND id IN (SELECT post FROM post_topic JOIN topic t ON t.id = topic WHERE text = ?2)
            ORDER BY id LIMIT 1
            """,
        OfUser = $"SELECT id FROM post p WHERE {PostReader.Visible} AND account = ?2 ORDER BY id LIMIT 1",
        Mentions = $"""
            SELECT p.id FROM notice n JOIN post p ON p.id = n.post WHERE {PostReader.Visible}
                AND n.account = ?1 AND n.type = 4 AND taken_back = 0 AND actor {NoStranger} ORDER BY n.id LIMIT 1
            """;

    /// <summary>What has come of one kind since a notice, and how much of it is still there.</summary>
    const string
        All = $"""
            SELECT count(*) FROM (
                SELECT id, iif(type = 8, 1, type) AS type, taken_back = 0 AND actor {NoStranger} AS is_there FROM notice WHERE account = ?1
                UNION ALL SELECT id, 5, status = 1 AND account {NoStranger} FROM friend_request WHERE target = ?1
                UNION ALL SELECT id, 6, 1 FROM official)
            WHERE type = ?2 AND id > ?3
            """,
        StillThere = $"{All} AND is_there", Seen = "SELECT seen FROM notice_mark WHERE account = ?1 AND kind = ?2";

    /// <summary>In the order of the kinds of notices.</summary>
    static readonly string[] _lists =
    [
        ScreenName.NoticeFollowPanel, ScreenName.NoticeLikePanel, ScreenName.NoticeCommentPanel, ScreenName.NoticeRemindPanel,
        ScreenName.NoticeFriendRequestPanel, ScreenName.NoticeOfficialPanel,
    ];

    /// <summary>
    /// In lower case, because the Topics statement lowers the stored text but takes the term as it
    /// stands. A term with a capital would match no topic there, and the end of that list would go
    /// unchecked.
    /// </summary>
    static readonly string[] _searches = ["a", "o", "one more", "soup weather", "zzz"];

    readonly LumoServer _server;
    readonly Random _random;
    readonly Action<string> _fault;
    /// <summary>
    /// The chat handler adds to _heard, so it is read and written only under a lock on itself.
    /// _captions holds texts typed on the publishing page until CheckCaptions has looked for them.
    /// </summary>
    readonly List<string> _heard = [], _captions = [];
    /// <summary>
    /// A set, so that a message which stays up over several checks is kept once for each page.
    /// </summary>
    readonly HashSet<string> _toasts = [];

    /// <summary>The last notice of each kind that the user has had before their eyes.</summary>
    readonly long[] _seen = new long[_lists.Length];

    /// <summary>The last row that each list had to show when it was loaded.</summary>
    readonly ConditionalWeakTable<UIScrollView, object> _last = [];
    /// <summary>
    /// The id in the latest request for a single post, which tells CheckWords which post an error
    /// page is about. It is 0 until the first such request.
    /// </summary>
    long _post;
    /// <summary>
    /// Goes up with each text that is not a search, so that no two of them are alike and a
    /// repetition can only come from sending twice.
    /// </summary>
    int _written;

    public PeopleWatch(LumoServer server, Random random, Action<string> fault)
    {
        (_server, _random, _fault) = (server, random, fault);
        server.Switches.Requested += seen =>
        {
            if (seen.Path == "/stream/" && seen.Fields.TryGetValue("streamId", out var post)) _post = long.Parse(post);
        };
        server.Backend.Area<Chat>().Said += (_, line) =>
        {
            lock (_heard) _heard.Add(line);
        };
    }

    public IEnumerable<string> Toasts => _toasts.Order();

    static UIPanelManager Panels => UIPanelManager.Instance;

    /// <summary>
    /// Without user info this is 0, so that the queries ask about account 0 instead of failing.
    /// </summary>
    static long Me => DataManager.Instance.userInfo?.id ?? 0;

    /// <summary>Where the user can write something that others will read.</summary>
    public static TextInput? Field => Panels.currentPanel.OrNull() switch
    {
        CommentWriterPanel comments => comments.sendMessageInput,
        ProducePublishPanel post => post.messageInput,
        SearchPage search => search.ipfSearch,
        TopicPanel topics => topics.createTopicIpf,
        { } panel => panel.InChildren<WorldBottomInput>().OrNull()?.lumoUserSpeakInputField,
        _ => null,
    };

    /// <summary>Some of these pages only a notice opens, or a long way.</summary>
    public (string Name, Action Open) Entrance()
    {
        var me = $"{Me}";
        // Adding 1 moves the range from 0..n-1 to 1..n: with 3 posts the result is 1, 2 or 3.
        // Visibility plays no part, so the page may also have to cope with a post that the user
        // cannot see.
        var post = _random.NextInt64(Count("SELECT count(*) FROM post")) + 1;
        (string Name, object? Data)[] pages =
        [
            (ScreenName.SinglePostDisplayPanel, $"{post}"), (ScreenName.CommentPanel, new CommentPanel.CommentInfo { streamId = post }),
            (ScreenName.NoticeMainPanel, null), (ScreenName.NoticeMainPanel, null), (ScreenName.SearchPanel, null),
            (ScreenName.AddFriendSearchPanel, null), (ScreenName.FriendPanel, me), (ScreenName.FansPanel, me),
            (ScreenName.FollowPanel, me), (ScreenName.UserBlackListPanel, me),
            (ScreenName.UserCenterPanel, new UserCenterPanel.UserCenterData { id = Somebody() }),
            (ScreenName.ProducePublishPanel, null), ("feed", null), ("feed", null), ("world", null),
        ];
        // Entries that stand twice are drawn twice as often: the feed has 2 chances in 15, the
        // search page 1.
        var (name, data) = pages[_random.Next(pages.Length)];
        // Nothing opens before the caller invokes the action. The page and its ids are settled by
        // then, but the photo for the publishing page is copied only on invocation, so an entrance
        // that is not used leaves no file behind.
        return (name, name switch
        {
            "feed" => () => SceneObject.Find("square")!.Get<Toggle>()!.IsOn = true,
            "world" => () => SceneObject.First<MainPanelSelfPanel>().OrNull()?.ToWorld().Forget(),
            ScreenName.ProducePublishPanel => () => Panels.PushPanel(name, NewPhoto()),
            _ => () => Panels.PushPanel(name, data),
        });
    }

    /// <summary>Somebody follows, likes, answers, asks for friendship or names the user.</summary>
    public void HaveOthersAct()
    {
        var (backend, other) = (_server.Backend, Somebody());
        // The post and the comment are picked before the errand is known. An errand that needs one
        // is guarded by "> 0", and without a usable id it ends in the default case, as a follow.
        var post = Count("SELECT id FROM post WHERE account = ?1 AND status = 1 ORDER BY random() LIMIT 1", Me);
        var comment = Count("SELECT id FROM comment WHERE account = ?1 ORDER BY random() LIMIT 1", Me);
        // Gives 0 to 7. Case 0 is the friend request, five named errands act on a post or comment,
        // and whatever remains becomes a follow.
        var errand = (Errand)_random.Next(8);
        try
        {
            switch (errand)
            {
                case 0:
                    // Inserts nothing if this person has already asked or is a friend. The
                    // friendship is looked up with the resident as low, which relies on the user
                    // having the larger id; Somebody picks residents below Accounts.FirstId.
                    backend.Db.Write(sql => sql.Run("""
                        INSERT INTO friend_request (account, target, at) SELECT ?1, ?2, ?3
                        WHERE NOT EXISTS (SELECT 1 FROM friend_request WHERE account = ?1 AND target = ?2)
                            AND NOT EXISTS (SELECT 1 FROM friendship WHERE low = ?1 AND high = ?2)
                        """, other, Me, backend.Now));
                    break;
                case Errand.LikePost or Errand.CommentOnPost or Errand.NamePerson when post > 0:
                    backend.Area<Neighbours>().Do(other, errand, post);
                    break;
                case Errand.LikeComment or Errand.AnswerComment when comment > 0:
                    backend.Area<Neighbours>().Do(other, errand, comment);
                    break;
                default:
                    backend.Db.Write(sql =>
                    {
                        backend.Area<FollowRoutes>().Follow(sql, other, Me);
                        return true;
                    });
                    break;
            }
        }
        catch (Refusal)
        {
            // It is gone, or hidden from this person.
        }
    }

    /// <summary>
    /// The number makes each text unique, and the character after it closes the number, so that a
    /// search for "ab 1你" does not find "ab 12你". CheckWords also recognises these texts by that
    /// character, so the two must change together.
    /// </summary>
    public string NextText() => Panels.currentPanel is SearchPage or TopicPanel
        ? _searches[_random.Next(_searches.Length)]
        : $"ab {++_written}你";

    /// <summary>What was to be said has been heard, or is still in its field.</summary>
    public bool IsSaid(string text, TextInput field) =>
        Panels.currentPanel is SearchPage or TopicPanel || (field && field.Text.Contains(text)) || IsSomewhere(text);

    /// <summary>
    /// Call it after typing, with the field that was typed into. A field that has since been
    /// destroyed counts as false and is not judged.
    /// </summary>
    public void CheckSaid(string text, TextInput field)
    {
        // What was to be said in a world that has closed waits for the next one.
        if (field && !IsSaid(text, field)) _fault($"lost: {text}, on {Panels.GetCurrentPanelName()}");
        // For a caption it is enough now that the field still shows it. Whether it lasted as a
        // post or a draft is asked later, by CheckCaptions.
        if (Panels.currentPanel is ProducePublishPanel) _captions.Add(text);
    }

    /// <summary>On the home screen, with a connection.</summary>
    public void CheckCaptions()
    {
        foreach (var text in _captions.Where(text => !IsSomewhere(text)))
            _fault($"lost: caption {text}");
        // Each caption is judged once, so one that is lost is not reported again at the next visit
        // to the home screen.
        _captions.Clear();
    }

    /// <summary>The badges begin anew with what the server knows.</summary>
    public void SignInAgain() => _lists.Index().ToList().ForEach(list => _seen[list.Index] = Count(Seen, Me, list.Index + 1));

    /// <summary>
    /// What is wrong with the badges. What was taken back, or comes from somebody who got blocked, may count until the user
    /// looks, and so does a list that came when they had left.
    /// </summary>
    public string Unread()
    {
        var news = NoticeManager.Instance;
        // Must stand in the order of _lists, because position i is compared with notices of kind i
        // + 1.
        int[] shown = [news.GetFollowCount(), news.GetStarCount(), news.GetCommentCount(), news.GetAtCount(),
            news.GetFriendRequestCount(), news.GetOfficalCount()];
        var kinds = Enumerable.Range(1, _lists.Length).ToList();
        // The lower bound counts what is still there after the server's mark; the upper bound
        // counts everything after the mark that the user last had on screen. With marks 10 and 8,
        // and notices 9, 11 and 12 of which 12 was taken back, the badge may show 1 (only 11) to
        // 3.
        var least = kinds.ConvertAll(kind => Count(StillThere, Me, kind, Count(Seen, Me, kind)));
        var most = kinds.ConvertAll(kind => Count(All, Me, kind, _seen[kind - 1]));
        // This has no row in the tables that are counted, so it raises only the upper bound of the
        // last kind, the official notices.
        if (_server.Backend.Db.Read(sql => _server.Backend.Showcase.FirstCompletion(sql, Me)) != null) most[^1]++;
        var isRight = shown.Index().All(kind => kind.Item >= least[kind.Index] && kind.Item <= most[kind.Index]);
        // The total has to equal the sum of the six badges as well, even if each of them is within
        // its bounds. An empty text means that nothing is wrong.
        return isRight && news.GetSumCount() == shown.Sum()
            ? "" : $"badges {string.Join(' ', shown)} = {news.GetSumCount()}, but unread are {string.Join(' ', least)} to {string.Join(' ', most)}";
    }

    public void CheckWords()
    {
        // Rows minus distinct rows gives the surplus: three comments of which two are alike give 3
        // - 2 = 1. ifnull is needed because joining text to NULL gives NULL, which count(DISTINCT)
        // skips, so every comment without a parent would look like a surplus one.
        const string Twice = """
            SELECT (SELECT count(*) - count(DISTINCT post || ' ' || ifnull(parent, 0) || content) FROM comment WHERE instr(content, '你') > 0)
                + (SELECT count(*) - count(DISTINCT word) FROM post WHERE instr(word, '你') > 0 AND status <> 0)
            """;
        if (Count(Twice) > 0) _fault("something was posted twice");
        lock (_heard)
        {
            if (_heard.GroupBy(line => line).FirstOrDefault(lines => lines.Count() > 1) is { } line) _fault($"said twice: {line.Key}");
        }

        var toast = SceneObject.Find("ToastRoot").OrNull()?.InChildren<TextGraphic>();
        // Digits are dropped, so that messages which differ only in a number are kept as one.
        if (toast)
            _toasts.Add($"{Panels.GetCurrentPanelName()}: {new string([.. toast.Text.Where(letter => !char.IsDigit(letter))])}");
        // Other pages give -1 and are passed over. Before the list has loaded the user has seen
        // nothing, so the mark stays as it was. The index starts at 0 and the server's kinds at 1:
        // the third list, index 2, reads the mark of kind 3.
        if (Array.IndexOf(_lists, Panels.GetCurrentPanelName()) is >= 0 and var kind
            && Panels.currentPanel!.InChildren<UIScrollView>(inactive: true)!.HasLoaded) _seen[kind] = Count(Seen, Me, kind + 1);
        foreach (var root in SceneObject.AllActive())
        {
            // An error page is a fault only if the server would show this user the post that was
            // last asked for.
            if (root.Name == "errorStatus" && _server.Backend.Db.Read(sql => PostReader.IsVisible(sql, Me, _post)))
                _fault("a post is called gone");
            if (root.Get<UIScrollView>().OrNull() is { } list) CheckEnd(list);
        }
    }

    /// <summary>Where a list says that this is all, its last row has come.</summary>
    void CheckEnd(UIScrollView list)
    {
        var last = LastOf(list.Get<UIScrollViewDataSourceBase>()!);
        if (!_last.TryGetValue(list, out var known))
        {
            // The first sight of a list only records its last row and subscribes to its refreshes;
            // judging starts with the next call. Being in the table also keeps a list from being
            // subscribed twice, and the weak keys let closed lists go.
            _last.Add(list, last);
            list.Refreshed += state =>
            {
                if (state == UIScrollViewLoadDataResultState.Success)
                    _last.AddOrUpdate(list, LastOf(list.Get<UIScrollViewDataSourceBase>()!));
            };
            return;
        }

        var isEmpty = list.Get<ListController>().OrNull()?.emptyInfo.OrNull()?.ActiveInScene == true;
        // Only a list that claims to be empty or complete can be wrong here; one that may still
        // load more is left alone.
        if (!isEmpty && !list.loadedAll) return;
        if (isEmpty && list.Get<RecommendPostDataSource>()) _fault("the recommended feed is called empty");
        // A fault needs the same last row now as at loading. If it was 40 then and is 38 now, the
        // data changed in between and the list is not to blame. Equals compares the boxed number
        // by value, where == would compare references. A last row of 0 means that there is nothing
        // to look for.
        if (last > 0 && known.Equals(last) && !list.dataList.Exists(entry => IdOf(entry.data) == last))
            _fault($"{list.Object.Path} is called {(isEmpty ? "empty" : "complete")} without {last}");
    }

    /// <summary>
    /// The id must be of the same sort as the one IdOf reads from the rows of that list, such as
    /// account ids for followers. Sources without a query give 0, which switches off the search for
    /// a last row in CheckEnd.
    /// </summary>
    long LastOf(UIScrollViewDataSourceBase source) => source switch
    {
        FollowPostSource people => Count(Followed, Me, long.Parse(people.UserId)),
        FansPostSource people => Count(Followers, Me, long.Parse(people.UserId)),
        FriendPostSource => Count(Friends, Me),
        BlackListDataSource => Count(Blocked, Me),
        SearchOverUserDataSource people => Found(people.searchOverPanel.searchTitle),
        SearchOverTopicDataSource topics => Count(Topics, Me, topics.searchOverPanel.searchTitle),
        TopicPostDataSource { select: TopicPostDataSource.SelectType.newest } posts => Count(OfTopic, Me, posts.topicPostMsg),
        NoticeFollowDataSource => Count(Notices, Me, 1),
        NoticeLikeDataSource => Count(Notices, Me, 2),
        NoticeCommentDataSource => Count(Notices, Me, 3),
        NoticeRemindDataSource => Count(Mentions, Me),
        NoticeFriendRequestDataSource => Count(Requests, Me),
        CommentDataSource comments => Count(Comments, Me, comments.CommentInfo.streamId),
        CommentSubDataSource { ParentComment: { } comment } => Count(Replies, Me, comment.id),
        NewestPostSource => Count(Newest, Me),
        FollowingPostDataSource => Count(OfFollowed, Me),
        UserPostSource { BlockStatus: 0 } posts => Count(OfUser, Me, posts.UserId),
        _ => 0,
    };

    /// <summary>
    /// Unknown rows give -1, which matches no last row, since CheckEnd searches only for ids above
    /// 0.
    /// </summary>
    static long IdOf(object? row) => row switch
    {
        FansFeedData person => person.user.id,
        BlackListCellData person => person.user.id,
        VerticalItemData topic => topic.uniqueId,
        NoticeCellData notice => notice.post.id,
        FriendRequestFeedData request => request.request.id,
        CommentRow comment => comment.comment.id,
        PostFeedData post => post.post.id,
        _ => -1,
    };

    /// <summary>The last resident whose name fits.</summary>
    long Found(string name) => _server.Backend.Residents.Named(UserText.Key(name), Language.English)
        .Where(id => Count($"SELECT ?2 {NoStranger}", Me, id) > 0).DefaultIfEmpty().Max();

    /// <summary>
    /// Looks in the chat lines, then in the database, then in the drafts, and a text that contains
    /// the wanted one is enough. Posts and comments count whatever their status or author, so one
    /// that was hidden later is not taken for lost.
    /// </summary>
    bool IsSomewhere(string text)
    {
        lock (_heard)
        {
            if (_heard.Exists(line => line.Contains(text))) return true;
        }

        return Count("""
                SELECT (SELECT count(*) FROM comment WHERE instr(content, ?1) > 0) + (SELECT count(*) FROM post WHERE instr(word, ?1) > 0)
                """, text) > 0
            || DraftDataManager.Instance.DraftDict.Values.Any(draft => draft.content?.Contains(text) == true);
    }

    /// <summary>
    /// The database draws the person, not _random, so the same seed does not lead to the same
    /// people.
    /// </summary>
    long Somebody() => Count($"""
        SELECT id FROM account WHERE id < {Accounts.FirstId} AND id {NoStranger} ORDER BY random() LIMIT 1
        """, Me);

    /// <summary>
    /// The values fill ?1, ?2 and so on by their position.
    /// </summary>
    long Count(string query, params object[] values) => _server.Backend.Db.Read(sql => sql.Number(query, values));

    static ProducePublishData NewPhoto()
    {
        // Each work gets its own copy under a new name, so that no two share a file. The copy must
        // exist before its length is read for assetSize.
        var file = Path.Combine(Folders.Data, $"{Guid.NewGuid():N}.jpg");
        File.Copy(Path.Combine(ContentFolders.Source, "assets", "photos", "banner_1.jpg"), file);
        ProducePublishData work = new()
        {
            publishType = ProducePublishType.Photo, assetPath = file, assetSize = new FileInfo(file).Length, visible = 0,
        };
        if (!NewWork.Keep(work)) throw new IOException("The photo cannot be kept.");
        return work;
    }
}
