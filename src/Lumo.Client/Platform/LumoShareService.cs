namespace Lumo.NativeServices;

public enum LumoShareResultValue { Unknown = -2, ShareMethodError, Success, Canceled, Error }

public class LumoShareService : NativeService<LumoShareService, LumoShareServiceProvider>
{
    public Task<bool> Init() => ChooseProvider()?.Init() ?? Task.FromResult(false);

    public List<string>? GetShareMethods() => provider?.GetShareMethods();

    public bool IsMethodAvailable(string method) => provider?.IsMethodAvailable(method) ?? false;

    public Task<LumoShareResultValue> ShareWithMethod(
        string method, string title, string content, string url, string imgUrl) =>
        provider?.ShareWithMethod(method, title, content, url, imgUrl) ?? Task.FromResult(LumoShareResultValue.Unknown);
}

public class LumoShareServiceProvider
{
    public virtual Task<bool> Init() => Task.FromResult(false);

    public virtual List<string>? GetShareMethods() => null;

    public virtual bool IsMethodAvailable(string method) => false;

    public virtual Task<LumoShareResultValue> ShareWithMethod(
        string method, string title, string content, string url, string imgUrl) =>
        Task.FromResult(LumoShareResultValue.Unknown);
}
