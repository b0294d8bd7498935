using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>
/// One request to the application server, written as a sentence: verb, path and fields, then what else happens, last
/// how the reply is read. A field whose value is null is left out; an empty text is sent. Each request is sent once, by
/// its "As" method.
/// </summary>
sealed class ApiRequest
{
    public const float ToastSeconds = 3;

    const string NumberHeader = "lumo-request";
    const float BeforeSecondTry = 1;

    /// <summary>Whoever orders the same after so many seconds has seen what came of the first time, and wants more.</summary>
    const double OrderKeptFor = 300;

    /// <summary>The last request of each path that got no answer.</summary>
    static readonly Dictionary<string, (string Content, string Number, double At)> _unanswered = [];

    readonly HttpMethodType _method;
    readonly string _path;
    readonly HttpParam _parameters;
    bool _lacksArgument;
    string? _bookedAs;
    Action<WebCall>? _replied;
    Action<WebCall, string?, string?>? _failed;

    static ApiRequest() => Loop.OnReset(_unanswered.Clear);

    ApiRequest(HttpMethodType method, string path, HttpParam parameters) =>
        (_method, _path, _parameters) = (method, path, parameters);

    public static ApiRequest Get(string path, params ReadOnlySpan<(string Name, object? Value)> fields)
    {
        var query = HttpParam.Get();
        foreach (var (name, value) in fields)
        {
            if (value != null) query.Set(name, value);
        }
        return new(HttpMethodType.Get, path, query);
    }

    public static ApiRequest Post(string path, params ReadOnlySpan<(string Name, object? Value)> fields)
    {
        var form = new WwwForm();
        foreach (var (name, value) in fields)
        {
            if (value != null) form.Add(name, value);
        }
        return Post(path, form);
    }

    public static ApiRequest Post(string path, WwwForm form) =>
        new(HttpMethodType.Post, path, HttpParam.Get().Set(form));

    public static ApiRequest PostJson(string path, byte[] body)
    {
        var parameters = HttpParam.Get().SetHeader("Content-Type", "application/json").SetUploadHandler(body);
        return new(HttpMethodType.Post, path, parameters);
    }

    /// <summary>For a field that is left out when it is empty.</summary>
    public static string? UnlessEmpty(string? text) => string.IsNullOrEmpty(text) ? null : text;

    /// <summary>For a field that is left out below a limit.</summary>
    public static long? AtLeast(long least, long number) => number >= least ? number : null;

    /// <summary>For a cursor that is left out on the first page, which is -1. New operations use this one.</summary>
    public static long? UnlessFirst(long lastId) => lastId == -1 ? null : lastId;

    /// <summary>For a cursor that is sent empty on the first page.</summary>
    public static object EmptyIfFirst(long lastId) => lastId == -1 ? "" : lastId;

    public static Task<ResultWithCodeAndData<T>> BadArgument<T>([CallerMemberName] string operation = "")
    {
        DebugTool.Log(DebugTool.Format.warning, operation, LumoNetError.ParameterError);
        var result = new ResultWithCodeAndData<T>
        {
            code = LumoNetCode.ParameterError,
            error = LumoNetError.ParameterError
        };
        return Task.FromResult(result);
    }

    public static ResultWithCodeAndData<T> Answer<T>(T? data, string? error = null) =>
        new() { code = LumoNetCode.HTTPOK, data = data, error = error ?? LumoNetError.Default };

    /// <summary>True, or false with the text of a locale key.</summary>
    public static ResultWithCodeAndData<bool> Verdict(bool allowed, string whyNot) =>
        Answer(allowed, allowed ? null : Locale.GetText(whyNot));

    public ApiRequest Within(int seconds)
    {
        _parameters.SetTimeout(seconds);
        return this;
    }

    /// <summary>For the routes that play outside services, which answer only programs of their own machine.</summary>
    public ApiRequest Local()
    {
        _parameters.SetHeader("lumo-local", "1");
        return this;
    }

    /// <summary>
    /// For what makes something new, which may be there although no answer has come: the same again has the same number,
    /// and the server does not do it twice.
    /// </summary>
    public ApiRequest Once() => Once(NumberOf(Content));

    /// <summary>Under the same number the server gives the same answer.</summary>
    public ApiRequest Once(string number)
    {
        _parameters.SetHeader(NumberHeader, number);
        return this;
    }

    /// <summary>
    /// For what costs or brings something: as <see cref="Once()"/>, and when no answer comes, it is sent a second time,
    /// which tells how it has ended.
    /// </summary>
    /// <param name="what">Tells it from others of its path, where its fields may change between two tries.</param>
    public ApiRequest Booked(string? what = null) => Once(_bookedAs = NumberOf(what ?? Content, OrderKeptFor));

    /// <summary>With an empty argument nothing is sent and the result is "E_2".</summary>
    public ApiRequest Requires(string? argument)
    {
        _lacksArgument |= string.IsNullOrEmpty(argument);
        return this;
    }

    /// <summary>Runs when the request has ended, however, before the reply is read.</summary>
    public ApiRequest OnReply(Action<WebCall> action)
    {
        _replied += action;
        return this;
    }

    public ApiRequest OnAccepted(Action<WebCall> action) => OnReply(reply =>
    {
        if (reply.Status == 200) action(reply);
    });

    public ApiRequest LogBody([CallerMemberName] string title = "") =>
        OnAccepted(reply => DebugTool.Log(DebugTool.Format.message, title, reply.Text));

    public ApiRequest LogStatus([CallerMemberName] string title = "") =>
        OnReply(reply => DebugTool.Log(DebugTool.Format.message, title, $"{reply.Status}"));

    /// <summary>Shows what the server has said. For lists, which tell by themselves that no answer has come.</summary>
    public ApiRequest ToastRefusal()
    {
        _failed += (reply, _, error) =>
        {
            if (HttpManager.IsAnswer(reply)) UIDialogManager.Instance.Toast(error, 2);
        };
        return this;
    }

    /// <summary>Any status but 200 shows "[code, error]".</summary>
    public ApiRequest ToastCodeAndError() => Toast(ToastSeconds, (_, code, error) => $"[{code}, {error}]");

    /// <summary>Any status but 200 shows what the connection says, not what the server says.</summary>
    public ApiRequest ToastConnectionError() => Toast(ToastSeconds, (reply, _, _) => reply.Error);

    /// <summary>The body as it came.</summary>
    public Task<ResultWithCodeAndData<string>> AsText([CallerMemberName] string operation = "") =>
        As(reply => Answer(reply.Text), operation);

    /// <summary>The body as it came; an empty one is an empty list.</summary>
    public Task<ResultWithCodeAndData<string>> AsListText() => As(reply => Answer(UnlessEmpty(reply.Text) ?? "[]"));

    /// <summary>True for status 200, whatever the body.</summary>
    public Task<ResultWithCodeAndData<bool>> AsDone([CallerMemberName] string operation = "") =>
        As(_ => Answer(true), operation);

    public Task<ResultWithCodeAndData<int>> AsInteger([CallerMemberName] string operation = "") =>
        As(reply => Answer(int.Parse(reply.Text, CultureInfo.InvariantCulture)), operation);

    /// <summary>Bare JSON; "null" is accepted and gives no record.</summary>
    public Task<ResultWithCodeAndData<T>> AsRecord<T>([CallerMemberName] string operation = "") =>
        As(reply => Answer(JsonText.Read<T>(reply.Text)), operation);

    public Task<ResultWithCodeAndData<T>> AsEnvelope<T>() =>
        As(reply => HttpManager.GetDefaultResultWithWhatever<T>(reply.Text));

    public Task<ResultWithCodeAndData<string>> AsEnvelopeText() =>
        As(reply => HttpManager.GetDefaultResultWithString(reply.Text));

    /// <summary>An envelope whose payload counts in a refusal too.</summary>
    public Task<ResultWithCodeAndData<string>> AsEnvelopeKeepingData() =>
        As(reply => HttpManager.ParseResultWithFallbackData(reply.Text));

    /// <summary>For callers that want no result.</summary>
    public async Task AsNothing()
    {
        using var reply = await Send();
    }

    /// <param name="read">Gets a reply of status 200, and throws when it cannot read it.</param>
    /// <param name="operation">The title of warnings.</param>
    /// <param name="readFailure">In place of the usual reading of any other status.</param>
    public async Task<ResultWithCodeAndData<T>> As<T>(
        Func<WebCall, ResultWithCodeAndData<T>> read,
        [CallerMemberName] string operation = "",
        Func<WebCall, ResultWithCodeAndData<T>>? readFailure = null)
    {
        if (_lacksArgument)
        {
            HttpParam.Release(_parameters);
            return await BadArgument<T>(operation);
        }

        using var reply = await Send();
        if (reply.Status != 200)
        {
            var failure = (readFailure ?? HttpManager.Failure<T>)(reply);
            _failed?.Invoke(reply, failure.code, failure.error);
            return failure;
        }

        try
        {
            return read(reply);
        }
        catch (Exception e) when (IsUnreadable(e))
        {
            var (code, error) = (LumoNetCode.SerializeFailed, LumoNetError.SerializeFailed);
            DebugTool.Log(DebugTool.Format.warning, operation, $"[{code}, {error}]\n{e.Message}\n{e.StackTrace}");
            return new() { code = code, error = error };
        }
    }

    static bool IsUnreadable(Exception e) =>
        e is JsonException or FormatException or OverflowException or ArgumentOutOfRangeException;

    ApiRequest Toast(float seconds, Func<WebCall, string?, string?, string?> text)
    {
        _failed += (reply, code, error) => UIDialogManager.Instance.Toast(text(reply, code, error) ?? "", seconds);
        return this;
    }

    string Content => HttpManager.MergeURL("", _parameters.WwwForm);

    /// <summary>That of the last request of this path, if it was the same and got no answer.</summary>
    string NumberOf(string content, double keptFor = double.PositiveInfinity)
    {
        var (last, number, at) = _unanswered.GetValueOrDefault(_path);
        if (last != content || Clock.Real - at > keptFor) number = $"{Guid.NewGuid():N}";
        _unanswered[_path] = (content, number, Clock.Real);
        OnReply(reply =>
        {
            if (HttpManager.IsAnswer(reply) && _unanswered.GetValueOrDefault(_path).Number == number) _unanswered.Remove(_path);
        });
        return number;
    }

    async Task<WebCall> Send()
    {
        var (form, token) = (_parameters.WwwForm, HttpManager.StoredToken);
        var reply = await Send(_parameters);
        if (_bookedAs != null && !HttpManager.IsAnswer(reply))
        {
            await Wait.Seconds(BeforeSecondTry, real: true);

            // Nobody pays for what another account has ordered.
            if (token == HttpManager.StoredToken)
            {
                reply.Dispose();
                reply = await Send(HttpParam.Get().Set(form).SetHeader(NumberHeader, _bookedAs));
            }
        }

        _replied?.Invoke(reply);
        return reply;
    }

    async Task<WebCall> Send(HttpParam parameters) =>
        (await HttpManager.Instance.HttpRequestCommon(_path, parameters, _method))!;
}
