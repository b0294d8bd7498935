/*
 * Asks the server for each list the client shows and checks the kind of every field it reads. The
 * constants describe records in a small notation: a bare name is a string, =1 a number, ={} an
 * object and =[] an array. Lists pairs requests with these descriptions, the test fills the lists
 * that would be empty and sends the requests, and AssertRecord compares each row by way of KindOf.
 * Values are not checked, and fields that are not named here go unnoticed.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Lumo.Server.Tests;

/// <summary>
/// The client reads these fields by name, numbers as numbers. One bad record costs it the whole page.
/// </summary>
public class RecordTests : ServerTest
{
    const string Somebody = """
        id=1 name birthday intro email avatar cover area gender=1 streamCount=1 followerCount=1 followingCount=1
        isFollowing=1 onlineStatus=1 friendsCount=1 friendshipLevel=1 friendApplyStatus=1 blockId=1 userBlockStatus=1
        """;

    /// <summary>
    /// What the person inside a post, comment or notice must have. AssertRecord applies it to the
    /// fields user and trigger by itself.
    /// </summary>
    const string Author = Somebody + " canInvite=1 friendshipScore=1 friendStatus=1 inBlockList=true";
    const string PersonRow = Somebody + " role=1 followId=1 createTime updateTime friendshipScore=1 friendId=1";

    const string PostRow = """
        id=1 word type=1 stream thumbnail viewCount=1 starCount=1 commentCount=1 shareCount=1 createTime updateTime
        isStar=1 visible=1 status=1 user={} userId=1 avatar name gender=1 isFollowing=1
        """;

    /// <summary>
    /// subParentUser is a number in spite of its name, so no person is looked for in it.
    /// </summary>
    const string Comment = """
        id=1 type=1 streamId=1 parentCommentId=1 subParentUserId=1 userId=1 avatar name gender=1 content starCount=1
        subCommentCount=1 createTime updateTime isStar=1 user={} subParentUser=1
        """;

    const string Notice = """
        id=1 type=1 content userId=1 triggerId=1 subUserId=1 sourceType=1 sourceId=1 subSourceId=1 thumbnail createTime
        updateTime deleted=1 trigger={}
        """;

    const string Topic = "id=1 topicId=1 content callTime=1";

    /// <summary>
    /// Here id is a string, unlike in the other records that have one.
    /// </summary>
    const string Product = """
        id type=1 name checkoutName picture description amount=1 originalAmount=1 promotion topDesc topValue bottomDesc
        period=1 periodBuyLimit=1 activeStatus=1 category=1 detailPictures=[] categoryText itemList=[]
        currencyItemList=[] privilegeList=[]
        """;

    const string Mission = "id=1 description condition={} payloadThumbnailIndex rewardPayload=[]";
    /// <summary>
    /// Fields are looked up letter by letter, so misisonType has to stay as it is spelled.
    /// </summary>
    const string Progress = "id=1 misisonType=1 missionId=1 operation={} status=1";

    /// <summary>
    /// The method ends at the first blank, and later blanks belong to the address. Each request
    /// must find at least one row, so a new entry may need data prepared in the test.
    /// </summary>
    static readonly (string Request, string Record)[] Lists =
    [
        ("GET /stream/recommend/list", PostRow),
        ("GET /stream/newest/list", PostRow),
        ("GET /stream/following/list", PostRow),
        ("GET /stream/user/list?userId=1003", PostRow),
        ("GET /stream/list?idList=5", PostRow),
        ("GET /stream/topic/newest/list?topicContent=Worn today", PostRow),
        ("GET /stream/topic/recommend/list?topicContent=Worn today", PostRow),
        ("GET /comment/list?streamId=59", Comment),
        ("GET /notice/list?type=1", Notice),
        ("GET /notice/list?type=2", Notice),
        ("GET /notice/official/list?pageSize=10", "id=1 type=1 title subtitle img link publishTime"),
        ("GET /stream/topic/trending", Topic),
        ("GET /stream/topic/search?content=look", Topic),
        ("GET /search/topic?content=look&pageSize=10", Topic),
        ("GET /search/user?name=mira&pageSize=10", PersonRow),
        ("GET /user/followings?userId=1001&lastId=", PersonRow),
        ("GET /user/followers?userId=1001&lastId=", PersonRow),
        ("POST /user/follow/each-other?userId=1001&lastId=", PersonRow),
        ("POST /user/follow/status?userIdList=1001", "userId=1 status=1"),
        ("POST /friend/list?offset=0", PersonRow),
        ("POST /friend/applies", """
            id=1 applicantId=1 applicantName applicantAvatar applicantIntro applyStatus=1 applyDate=1
            """),
        ("POST /friend/query-friendship?userIdListString=[5]", "selfUserId=1 userId=1 friendshipLevel=1"),
        ("POST /banner/list?pageSize=10", "id=1 pictureType=1 picture goToType=1 gotoUrl"),
        ("POST /mall/categories", "categoryId=1 level=1 category icon type=1 subCategoryList=[]"),
        ("POST /mall/items?pageNo=1&pageSize=80", """
            id=1 applyGender=1 name currencyType=1 price=1 originalPrice=1 isDiscount=1 coverPicture coverVideo isOwn=1
            primaryCategory secondCategory thirdCategory detailPictures=[] detailVideo description payloadThumbnailIndex
            """),
        ("POST /gacha/entrances", "cover video type=1 gachaId=1"),
        ("POST /gacha/pool/reward/details?gachaPoolId=1", "detailType bodySuitVo={} title picture itemList=[]"),
        ("POST /cash/product/tab", "type=1 name"),
        ("POST /cash/product/list?type=0", Product),
        ("POST /cash/product/list?type=1", Product),
        ("POST /cash/product/list?type=2", Product),
        ("POST /mission/login/list/v2?key=value", "id=1 originalDay payloadThumbnailIndex rewardPayload=[]"),
        ("POST /mission/daily/list/v2?key=value", Mission),
        ("POST /mission/type/list?type=8&key=value", Mission),
        ("POST /mission/daily/list/progress", Progress),
        ("POST /mission/type/list/progress?type=8", Progress),
    ];

    /// <summary>
    /// "id=1" splits into "id" and "1" and gives Number. JSON has separate kinds for true and
    /// false, and =true stands for the latter: inBlockList passes only when it is false. Any other
    /// mark falls through to String.
    /// </summary>
    static JsonValueKind KindOf(string field) => field.Split('=') switch
    {
        [_, "1"] => JsonValueKind.Number,
        [_, "{}"] => JsonValueKind.Object,
        [_, "[]"] => JsonValueKind.Array,
        [_, "true"] => JsonValueKind.False,
        _ => JsonValueKind.String,
    };

    static void AssertRecord(string what, JsonNode record, string fields)
    {
        // The longer descriptions run over several lines, so line breaks separate fields as blanks
        // do.
        foreach (var field in fields.Split((char[])[' ', '\n'], StringSplitOptions.RemoveEmptyEntries))
        {
            var name = field.Split('=')[0];
            // A missing field and one that is null both come out as Undefined, which no
            // description asks for, so either fails.
            var kind = record[name]?.GetValueKind() ?? JsonValueKind.Undefined;
            // Request and name stand on both sides only so that a failure tells which field of
            // which list is wrong.
            Assert.Equal((what, name, KindOf(field)), (what, name, kind));
        }

        // The person's own fields are checked by the same method, and the longer label shows where
        // a failure lies.
        foreach (var author in (string[])["user", "trigger"])
        {
            if (record[author] is { } person) AssertRecord($"{what} {author}", person, Author);
        }
    }

    [Fact]
    public async Task Every_list_holds_what_the_client_reads()
    {
        Server.Options.Residents = ResidentMode.Quiet;
        var (user, fan) = (Person("Ada"), Person("Bo"));
        // Gives the user people to follow, and the star from the fan gives them something to be
        // notified of.
        foreach (var other in (long[])[1003, 1001]) await Post(user, "/user/follow/do", ("userId", other));
        await Post(fan, "/stream/star", ("streamId", Publish(user)));
        // Everybody whom 1001 follows now follows back, so the list of mutual followers has rows.
        // Pairs that exist already are skipped.
        Sql("""
            INSERT OR IGNORE INTO follow (account, target, at)
            SELECT target, account, 0 FROM follow WHERE account = 1001
            """);
        foreach (var (request, record) in Lists)
        {
            var (method, path) = (request.Split(' ')[0], request[(request.IndexOf(' ') + 1)..].Replace(" ", "%20"));
            var data = (await Send(method, "api", path, user)).Data;
            // Some replies are the list itself, others an object around it, such as a page; then
            // the first member that is an array counts.
            var rows = data as JsonArray
                ?? data.AsObject().Select(member => member.Value).OfType<JsonArray>().First();
            // Without this an empty list would pass, as the loop below would have nothing to
            // check.
            Assert.True(rows.Count > 0, $"{request} is empty.");
            foreach (var row in rows) AssertRecord(request, row!, record);
        }
    }
}
