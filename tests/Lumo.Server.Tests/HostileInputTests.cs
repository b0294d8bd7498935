/*
 * Sends twenty forms to each route that has a handler and mixes hostile values among sound ones;
 * an answer other than 200 or 400 counts as a fault. SoundFields supplies a plausible value for
 * each name, and about one field in four is then swapped for an entry of Hostile. One user and
 * token serve the whole run, so routes that end the session are left out.
 */
using System.Collections.Concurrent;
using Lumo.Server.Http;

namespace Lumo.Server.Tests;

public class HostileInputTests : ServerTest
{
    const int TriesEach = 20;

    static readonly string[] Hostile =
    [
        "", "0", "-1", "2147483647", "2147483648", "-9223372036854775808", "1.5", "1,,x", "\0", "%", "{0}", "' OR 1 --",
        "<b>", "null", "[", """{"\ud800":1}""", "../../lock", "https://img.lumo.test/", "https://img.lumo.test/%00",
        "https://img.lumo.test/" + new string('a', 300),
    ];

    /// <summary>
    /// Concurrent because the server logs from its own threads while the test reads. Field
    /// initializers run before the base constructor, so the queue exists whenever Configure is
    /// called.
    /// </summary>
    readonly ConcurrentQueue<string> _log = new();

    private protected override void Configure(ServerOptions options) => options.Log = _log.Enqueue;

    /// <summary>Most fields of a request are sound, so that the hostile ones get past the first checks.</summary>
    [Fact]
    public async Task No_value_in_any_field_is_a_fault_of_the_server()
    {
        var (id, token) = Switches.SignIn("19900000000", "Ada");
        // The fixed seed gives the same choices in each run, so a failure can be repeated.
        var (user, random) = (new User(id, token), new Random(1));
        var sound = SoundFields(Person().Id, (long)(await Post(user, "/body/get")).Json["id"]!);
        foreach (var route in LumoServer.Routes.Where(IsServedAndKeepsTheToken))
        {
            for (var i = 0; i < TriesEach; i++)
            {
                // Draws anew for each try, so a route meets different mixtures of sound and
                // hostile fields.
                var form = Form([.. sound.Select(field =>
                    random.Next(4) == 0 ? (field.Name, Hostile[random.Next(Hostile.Length)]) : field)]);
                var isPost = route.Method == "POST";
                var path = isPost ? route.Path : $"{route.Path}?{await form.ReadAsStringAsync()}";
                var reply = await Send(route.Method, "api", path, user, isPost ? form : null, ("lumo-local", "1"));
                // The message is built on each pass, not only on failure, so Last needs at least
                // one logged line from the start.
                Assert.True(reply.Status is 200 or 400, $"{route.Path}: {reply.Status} {_log.Last()}");
            }
        }
    }

    bool IsServedAndKeepsTheToken(Route route) => route.Path is not ("/logout" or "/user/deactivate/submit")
        && Server.Backend.Routes.Find(route.Method, route.Path).Handler != null;

    static (string Name, object Value)[] SoundFields(long other, long body) =>
    [
        .. Each("userId accusedId blockUserId destId identifier", other),
        .. Each("type status gender bodyType style showAll pageNo pageSize lastId lastVirtualId", 1),
        .. Each("idList streamIdList", "1,100000"),
        .. Each("streamId sourceId suitId combineId occurredTime dirNameType currencyType targetPropertyType", 1),
        .. Each("name intro content description contact label deviceInfo deviceToken combineName code uid", "Bo"),
        .. Each("avatar cover thumbnail bodyThumbnail screenshotList", ""),
        .. Each("suitConfig cropClipData", "{}"),
        ("bodyId", body), ("body", Avatar()), ("phoneNumber", "13912345678"), ("identityType", "GOOGLE"),
        ("listName", "actionlist_pair"), ("primaryCategory", 102), ("actionItemId", 500014), ("taleId", 11),
        ("price", 200), ("consumePropertyType", 2), ("targetPropertyAmount", 10),
    ];

    /// <summary>
    /// Gives one value to several names split at single spaces: "idList streamIdList" becomes two
    /// pairs with the same value.
    /// </summary>
    static IEnumerable<(string, object)> Each(string names, object value) =>
        names.Split(' ').Select(name => (name, value));
}
