/*
 * Drives HttpManager by reflection from a text table, so a new operation needs a row and no new
 * test code. One test compares the request that the server saw with the row and looks for broken
 * answers; the other maps made-up replies and checks what the operation reads from them. Both go
 * through Call, which converts the row's JSON arguments, invokes the method and unpacks its
 * result.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json.Nodes;
using Lumo.App.Net;
using Lumo.Server;
using Microsoft.AspNetCore.Http;
using AppMode = Lumo.App.App.AppMode;

namespace Lumo.Client.Tests;

/// <summary>Every operation on the application server, against the rows of operations.txt.</summary>
public class OperationTableTests : ClientTest
{
    /// <summary>
    /// Blank lines and those starting with # are skipped. The rest hold three columns parted by " |
    /// ": the method name with its arguments, the expected request, and the kind of reply.
    /// </summary>
    static readonly Row[] Rows =
    [
        .. File.ReadLines(Path.Combine(Repository.Root, "tests/Lumo.Client.Tests/Net/operations.txt"))
            .Where(line => line != "" && line[0] != '#').Select(line => new Row(line.Split(" | ")))
    ];

    readonly ConcurrentQueue<SeenRequest> _seen = [];

    public OperationTableTests()
    {
        LoadDemo();
        Server.Switches.Requested += _seen.Enqueue;
        Finish(ServerAddress.Init(ServerType.CN, AppMode.Development));
    }

    [Fact]
    public void Each_sends_its_request_and_the_backend_answers_or_refuses()
    {
        List<string> sent = [], broken = [];
        foreach (var row in Rows)
        {
            // Each row gets a new token, so that an operation which ends the session cannot
            // disturb the rows after it.
            Prefs.Set("usertoken", Server.Switches.SignIn("13800000001").Token);
            // Requests of earlier rows are dropped here, so First below is the row's own request;
            // it throws if the operation sent nothing.
            _seen.Clear();

            var (code, _) = Call(row);

            var request = _seen.First();
            sent.Add(string.Join(
                ' ', [request.Method, request.Path, .. request.Fields.Select(f => $"{f.Key}={f.Value}")]));
            // A refusal by the backend is fine here; only a server error or an unreadable reply
            // counts. Collecting them shows all broken rows in one run.
            if (code is "500" or LumoNetCode.SerializeFailed) broken.Add($"{row.Name}: {code}");
        }

        Assert.Equal(Rows.Select(row => row.Request), sent);
        Assert.Empty(broken);
    }

    [Fact]
    public void Each_reads_its_kind_of_reply_and_none_takes_a_failure_for_success()
    {
        foreach (var row in Rows.Where(row => row.Kind != "none"))
        {
            // A failure status with an empty body must not be read as success, whatever the kind.
            Answer(row, 503, "");
            Assert.True(Call(row).Code != "200", row.Name);
            // Rows of this kind are tested for failure only, as Sample has no body made for them.
            if (row.Kind == "own") continue;

            var (body, isExpected) = Sample(row);
            Answer(row, 200, body);
            var (code, data) = Call(row);
            Assert.True(code == "200" && isExpected(data), $"{row.Name} read {body} as {code}, {data}");
        }
    }

    static (string Body, Func<object?, bool> IsExpected) Sample(Row row)
    {
        // The return type is a task of a result of the data type, so the second generic argument
        // is the type to expect.
        var type = row.Method.ReturnType.GenericTypeArguments[0].GenericTypeArguments[0];
        var record = type.IsAssignableTo(typeof(IList)) ? "[]" : "{}";
        // Named kinds get a bare body, and the rest an envelope with code "0". The pattern 7
        // matches a boxed int only, so data read as a long would fail.
        return row.Kind switch
        {
            "text" => ("[7]", data => data is "[7]"),
            "number" => ("7", data => data is 7),
            "done" => ("true", data => data is true),
            "record" => (record, type.IsInstanceOfType),
            _ when type == typeof(string) => ("""{"code":"0","desc":"","data":"seven"}""", data => data is "seven"),
            _ => ($$"""{"code":"0","desc":"","data":{{record}}}""", type.IsInstanceOfType)
        };
    }

    static (string? Code, object? Data) Call(Row row)
    {
        // Zip would silently cut the longer side, but Method was chosen by the number of
        // arguments, so the two are equally long.
        var arguments = row.Method.GetParameters().Zip(row.Arguments, (to, from) => Convert(from, to.ParameterType));
        var task = (Task)row.Method.Invoke(HttpManager.Instance, [.. arguments])!;
        // The task has to be done before Result is read through reflection, which would otherwise
        // block.
        Finish(task);
        if (row.Kind == "none") return default;
        // The result type differs from row to row, so code and data are looked up by name at run
        // time.
        dynamic result = task.GetType().GetProperty("Result")!.GetValue(task)!;
        return (result.code, result.data);
    }

    static object? Convert(JsonNode? value, Type type)
    {
        // A form is filled field by field from a JSON object; other parameter types are
        // deserialized directly.
        if (type != typeof(WwwForm)) return System.Text.Json.JsonSerializer.Deserialize(value, type);
        var form = new WwwForm();
        foreach (var (name, text) in value!.AsObject()) form.Add(name, (string)text!);
        return form;
    }

    void Answer(Row row, int status, string body) => Server.Switches.Map(row.Words[0], row.Words[1], context =>
    {
        context.Response.StatusCode = status;
        return context.Response.WriteAsync(body);
    });

    sealed class Row(string[] columns)
    {
        public string Name => columns[0].Split(' ')[0];

        /// <summary>
        /// Whatever follows the name is put in brackets and parsed, so a row reading Name 1, "a"
        /// gives two arguments and a bare name gives none.
        /// </summary>
        public JsonArray Arguments => JsonNode.Parse($"[{columns[0][Name.Length..]}]")!.AsArray();

        public string Request => columns[1];

        public string[] Words => Request.Split(' ');

        public string Kind => columns[2];

        /// <summary>
        /// The method is looked up once and kept. Single throws if no method, or more than one, has
        /// this name and number of parameters.
        /// </summary>
        public MethodInfo Method => field ??= Closed(typeof(HttpManager).GetMethods()
            .Single(method => method.Name == Name && method.GetParameters().Length == Arguments.Count));

        /// <summary>
        /// An open generic method cannot be invoked, so object fills its type parameter.
        /// </summary>
        static MethodInfo Closed(MethodInfo method) =>
            method.IsGenericMethod ? method.MakeGenericMethod(typeof(object)) : method;
    }
}
