using System.Reflection;
using System.Text;
using Lumo.App.Data;
using Lumo.Server;
using Microsoft.AspNetCore.Http;

namespace Lumo.Benchmarks;

/// <summary>Damaged replies over real connections, to every operation of the API that takes plain arguments.</summary>
static class ReplyFuzz
{
    const int AtOnce = 25;

    static readonly string[] Scalars =
    [
        "null", "true", "0", "-1", "1e999", "99999999999999999999", "9223372036854775807", "0.5", "\"\"", "\"0\"",
        "\"\\ud800\"", "\"<b>{0}\"", "[]", "{}", "[null]", "\"{\"",
    ];

    public static void Feed(ClientBench client, Random random, int count)
    {
        var operations = typeof(HttpManager).GetMethods().Where(IsOperation).OrderBy(method => $"{method}").ToList();
        var (expected, served) = (typeof(string), 0);
        foreach (var route in LumoServer.Routes) client.Server.Switches.Map(route.Method, route.Path, http =>
        {
            Interlocked.Increment(ref served);
            lock (random) return Reply(http, new Random(random.Next()), expected);
        });

        for (var turn = 0; Volatile.Read(ref served) < count; turn++)
        {
            var operation = operations[turn % operations.Count];
            expected = operation.ReturnType.GenericTypeArguments[0].GenericTypeArguments[0];
            var calls = Task.WhenAll(Enumerable.Range(0, AtOnce).Select(_ => Call(operation)));

            // An order without an answer is sent again after a while.
            ClientBench.Until(() => calls.IsCompleted, seconds: 0.01f);
            calls.Forget();
        }

        Bench.Report("operations called", operations.Count, "");
    }

    static bool IsOperation(MethodInfo method) =>
        method is { IsStatic: false, IsGenericMethod: false }
        && method.ReturnType.GenericTypeArguments is [{ IsGenericType: true } result]
        && result.GetGenericTypeDefinition() == typeof(ResultWithCodeAndData<>)
        && method.GetParameters().All(parameter => Argument(parameter.ParameterType) != null);

    static object? Argument(Type type) =>
        type == typeof(WwwForm) ? new WwwForm()
        : type.IsEnum ? Enum.ToObject(type, 1)
        : type.IsPrimitive || type == typeof(string) ? Convert.ChangeType(1, type)
        : null;

    static Task Call(MethodInfo operation) => (Task)operation.Invoke(HttpManager.Instance,
        [.. operation.GetParameters().Select(parameter => Argument(parameter.ParameterType))])!;

    static Task Reply(HttpContext http, Random random, Type expected)
    {
        var text = Json(expected, random, depth: 0);
        if (random.Next(2) == 0)
        {
            var code = random.Next(3) > 0 ? "\"0\"" : random.Pick(Scalars);
            text = $$"""{"code":{{code}},"desc":{{random.Pick(Scalars)}},"data":{{text}}}""";
        }

        var body = random.Next(2) == 0 ? random.Spoil(Encoding.UTF8.GetBytes(text)) : Encoding.UTF8.GetBytes(text);
        switch (random.Next(20))
        {
            case 0:
                http.Response.StatusCode = random.Pick(201, 302, 400, 401, 404, 500, 999);
                http.Response.Headers[HttpManager.user_msg] = random.Pick("", "%", "%ff%fe", "%3Cb%3E{0}");
                break;
            case 1:
                http.Response.ContentLength = body.Length + random.Pick(1, int.MaxValue, long.MaxValue / 2);
                break;
        }

        return http.Response.Body.WriteAsync(body).AsTask();
    }

    /// <summary>The shape that the operation expects, with a wrong value here and there.</summary>
    static string Json(Type type, Random random, int depth)
    {
        if (depth > 3 || type.IsValueType || type == typeof(string) || random.Next(8) == 0) return random.Pick(Scalars);
        if ((type.GetElementType() ?? type.GenericTypeArguments.FirstOrDefault()) is { } item)
        {
            return $"[{Json(item, random, depth + 1)},{Json(item, random, depth + 1)}]";
        }

        var fields = type.GetFields(BindingFlags.Instance | BindingFlags.Public).Where(_ => random.Next(3) == 0);
        var members = fields.Select(field => $"\"{field.Name}\":{Json(field.FieldType, random, depth + 1)}");
        return $"{{{string.Join(',', members)}}}";
    }
}
