/*
 * Builds the requests for trending topics, topic and user searches, the posts of a topic, and the
 * banners and popups of the home page. All of them return the reply as text for the caller to
 * parse. Paged methods continue after lastId, which AtLeast(0, ...) lets through only from 0 up.
 */
using Lumo.App.Data;
using static Lumo.ApiRequest;

namespace Lumo;

// Topics, searches and promotion. A last id of -1 asks for the first page.
public partial class HttpManager
{
    public Task<ResultWithCodeAndData<string>> GetHotTopic() => Get("/stream/topic/trending").AsText();

    public Task<ResultWithCodeAndData<string>> GetScopeLikeTopic(string content) =>
        Get("/stream/topic/search", ("content", content)).AsText();

    /// <summary>
    /// With the default lastId of -1 no last id is given and the first page comes; a lastId of 57
    /// asks for what follows 57.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetSearchTopics(string content, int pageSize, long lastId = -1) =>
        Get("/search/topic", ("content", content), ("pageSize", pageSize), ("lastId", AtLeast(0, lastId))).AsText();

    public Task<ResultWithCodeAndData<string>> GetSearchUsers(string name, int pageSize, long lastId = -1) =>
        Get("/search/user", ("name", name), ("pageSize", pageSize), ("lastId", AtLeast(0, lastId))).AsText();

    /// <summary>
    /// Differs from GetNewestTopicPostList only in the path, which decides the order and choice of
    /// posts.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetRecommnedTopicPostList(
        string topicContent, int pageSize, long lastId = -1) =>
        Get("/stream/topic/recommend/list",
            ("topicContent", topicContent), ("lastId", AtLeast(0, lastId)), ("pageSize", pageSize)).AsText();

    public Task<ResultWithCodeAndData<string>> GetNewestTopicPostList(
        string topicContent, int pageSize, long lastId = -1) =>
        Get("/stream/topic/newest/list",
            ("topicContent", topicContent), ("lastId", AtLeast(0, lastId)), ("pageSize", pageSize)).AsText();

    /// <summary>
    /// Has no default for lastId, so callers pass -1 themselves to get the first page.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetBannerList(long lastId, int pageSize) =>
        Post("/banner/list", ("lastId", AtLeast(0, lastId)), ("pageSize", pageSize)).AsText();

    public Task<ResultWithCodeAndData<string>> GetHomePagePopupList() => Post("/popup/list").AsText();
}
