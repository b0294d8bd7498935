/*
 * Checks that an application context builds its modules on demand, keeps one shared registry, and
 * reads configuration and texts from files in the test's own folder. Each test that needs a
 * context calls Start, which restarts the engine and adds a fresh one, so files that must be in
 * place at start-up are written or deleted before that call. Afterwards the tests go through the
 * static entry points, such as Locale and the Instance properties, and inspect the result through
 * Container.
 */
using Orvin.Framework;
using Orvin.Framework.Config;
using Orvin.Framework.Localization;
using AppContext = Orvin.Framework.AppContext;

namespace Orvin.Foundation.Tests;

public class AppContextTests : ContextTest
{
    [Fact]
    public void The_first_text_builds_the_modules_beneath_it()
    {
        // Without a context the lookups must answer with neutral values instead of throwing.
        Assert.Equal(LanguageCode.Unknown, Locale.Language);
        Assert.Equal("", Locale.GetText("hello"));
        Start();

        Assert.Equal("Hello", Locale.GetText("hello"));
        // The order matters: LocalizationManager, which the text lookup needs, comes last, after
        // the modules listed beneath it.
        Assert.Equal(["FileClusterManager", "LocalFileManager", "ConfigManager", "LocalizationManager"],
            Container.Modules.Select(m => m.GetType().Name));
        Assert.Equal(LogLevel.Info, ConfigManager.Instance.Logger!.EnabledLogLevel);
        Assert.Equal(LogLevel.Warning, LocalizationManager.Instance.Logger!.EnabledLogLevel);
    }

    [Fact]
    public void Only_the_first_context_owns_the_registry()
    {
        var first = Start();
        var module = WebFileManager.Instance;
        // A binding the context did not make itself; it shows below that destroying the owner
        // empties the whole registry.
        DIContainer.Bind("foreign");
        var second = new SceneObject("second").Add<AppContext>();
        // The surplus context is only checked after frames have run, and by then it must be gone
        // while the first one's container is still registered.
        Frames();

        Assert.False(second.Alive);
        Assert.Same(first.ModuleContainer, DIContainer.Get<IModuleContainer>());

        EngineObject.DestroyNow(first.Object);
        Assert.Null(DIContainer.Get<string>());
        Assert.True(module.IsDestroyed);
        // Asking for the instance after the owner is destroyed makes a new context under this
        // automatic name.
        Assert.Equal("_Auto_AppContext", AppContext.Instance.Name);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_component_module_is_found_or_made_and_updated_every_frame(bool exists)
    {
        var context = Start();
        if (exists) new SceneObject("placed").Add<Ticker>();

        // GetModule adopts a component already in the scene and keeps its object's name; otherwise
        // it makes an object named after the type. Either way the object ends up beneath the
        // context's node.
        var ticker = Container.GetModule<Ticker>();
        Advance(0.5);

        Assert.Equal(exists ? "placed" : typeof(Ticker).FullName, ticker.Name);
        Assert.Same(context.Node, ticker.Node.Parent);
        Assert.Equal(0.5f, ticker.Seconds, 0.001f);
    }

    [Theory]
    [InlineData("ConfigRoot.json", null, ActionState.Failed, "Cant Find Module Config...")]
    [InlineData("ConfigRoot.json", """{"ConfigMetaDatas": [{"ConfigType": "LocalizationConfig"}]}""",
        ActionState.Failed, "Cant Find Module Config...")]
    [InlineData("Localization/LocalizationConfig.bytes", "", ActionState.Failed, "Cant Find Module Config...")]
    [InlineData("Localization/LocalizationConfig.bytes",
        "{}", ActionState.Failed, "Cant Find  LanguageInfo in Config:English")]
    [InlineData("Localization/English.bytes", null, ActionState.Failed, "Cant Find  LocaleConfig:English")]
    [InlineData("Localization/English.bytes", "{broken", ActionState.Doing, "Exception")]
    public void Bad_configuration_is_reported_and_leaves_texts_empty(
        string file, string? content, ActionState state, string report)
    {
        // Null content stands for a missing file, which is a different case from an empty one.
        if (content is null) File.Delete(Folder[Resources + file]);
        else Folder.Write(Resources + file, content);
        AllowLogged("AppRoot should Init with Config");
        Start();

        // The lookup comes before the state is read because it is what sets the localization
        // module going. The unparsable "{broken" table leaves the state at Doing, whereas the
        // other cases reach Failed.
        Assert.Equal("", Locale.GetText("likes", 1));
        Assert.Equal(state, LocalizationManager.Instance.InitState);
        ExpectLogged(report);
    }

    [Fact]
    public void Written_settings_override_shipped_ones_and_packaged_ones_need_a_wait()
    {
        Folder.Write(Resources + "Both.bytes", """{"DefaultLanguage": "Danish"}""");
        Folder.Write("content/streaming/Configs/Packaged.bytes", """{"DefaultLanguage": "Dutch"}""");
        Start();
        var configs = ConfigManager.Instance;
        // Gives null when no configuration could be loaded, which keeps "not found" apart from
        // every language value.
        LanguageCode? Read(string name) =>
            configs.LoadConfigData<LocalizationConfig>(name, ConfigDataType.Json)?.DefaultLanguage;
        LanguageCode? Await(string name) =>
            Finish(configs.LoadConfigDataAsync<LocalizationConfig>(name, ConfigDataType.Json))?.DefaultLanguage;

        Assert.Equal((LanguageCode.Danish, LanguageCode.Danish), (Read("Both.bytes"), Await("Both.bytes")));
        // The file in the streaming folder is out of reach of the synchronous read, hence null;
        // only the awaited read finds it.
        Assert.Equal((null, LanguageCode.Dutch), (Read("Packaged.bytes"), Await("Packaged.bytes")));

        var changed = new LocalizationConfig { DefaultLanguage = LanguageCode.Thai };
        // Writing does not create the target folder, so the first attempt throws until
        // data/Configs exists.
        Assert.Throws<DirectoryNotFoundException>(() =>
            configs.WriteConfig("Both.bytes", ConfigDataType.Json, changed));
        Directory.CreateDirectory(Folder["data/Configs"]);
        // An unsupported data type is answered with false, not with an exception.
        Assert.False(configs.WriteConfig("Both.bytes", (ConfigDataType)1, changed));
        Assert.True(configs.WriteConfig("Both.bytes", ConfigDataType.Json, changed));
        Assert.True(Finish(configs.WriteConfigAsync("Packaged.bytes", ConfigDataType.Json, changed)));

        // Danish and Dutch now give way to Thai on both paths, because the written copies are
        // looked up first.
        Assert.Equal((LanguageCode.Thai, LanguageCode.Thai), (Read("Both.bytes"), Await("Packaged.bytes")));
        Assert.Contains("\"DefaultLanguage\":\"Thai\"", configs.LoadConfigText("Both.bytes"));
    }

    /// <summary>
    /// The group is trimmed and gets a slash only if it lacks one, and ".bytes" is added only when
    /// missing. An empty group adds no leading slash.
    /// </summary>
    [Theory]
    [InlineData(" Group ", "name", "Group/name.bytes")]
    [InlineData("Group/", "name.bytes", "Group/name.bytes")]
    [InlineData("", "name", "name.bytes")]
    public void Config_paths(string group, string name, string path) =>
        Assert.Equal(path, new ConfigMetaData { ConfigGroupName = group, ConfigName = name }.GetConfigPath());

    [Fact]
    public void Loggers_filter_by_level_and_format_only_with_a_context()
    {
        var context = Start();
        ILogger named = new AppLogger(context), bare = new AppLogger(null);
        // Counted at once, so that messages logged during start-up can be skipped in the
        // comparison.
        var before = Logged.Count();

        named.LogDebug("compiled away");
        // Without arguments the text is not treated as a format, so braces that name no argument
        // do no harm.
        named.LogInfo("{braces} stay");
        // A logger without a context adds no prefix and leaves "{0}" unfilled even though an
        // argument is given.
        bare.LogInfo("{0} stays", 1);
        named.SetEnableLevel(LogLevel.Warning);
        named.LogInfo("too low");
        named.LogWarning("filled {0}", 1.5);
        named.SetEnableLevel(LogLevel.None);
        named.LogCritical("nothing passes");
        ((ILogger?)null).LogError("nobody listens");

        const string Prefix = "<color=yellow>[Orvin.Framework.AppContext]</color>";
        Assert.Equal([Prefix + "{braces} stay", "{0} stays", Prefix + "filled 1.5"], Logged.Skip(before));
    }

    /// <summary>
    /// A module that is also a component. Its Seconds value tells the stages apart: 0 after Init,
    /// the summed frame time while running, -1 once destroyed.
    /// </summary>
    sealed class Ticker : Component, IModule
    {
        public float Seconds;

        public ILogger? Logger => null;

        public void Init() => Seconds = 0;

        public void Update(float deltaTime) => Seconds += deltaTime;

        public void Destroy() => Seconds = -1;
    }
}
