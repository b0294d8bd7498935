using Orvin.Framework;
using AppContext = Orvin.Framework.AppContext;

namespace Orvin.Foundation.Tests;

/// <summary>An engine whose resources are the shipped configuration files and two small tables of texts.</summary>
public abstract class ContextTest : EngineTest
{
    protected const string Resources = "content/resources/Configs/";

    protected ContextTest() : base(options => options.Types = [.. options.Types, typeof(AppContext).Assembly])
    {
        foreach (var name in new[] { "ConfigRoot.json", "Localization/LocalizationConfig.bytes" })
        {
            Folder.Write(Resources + name, File.ReadAllText(Path.Combine(Repository.Root, Resources, name)));
        }
        Folder.Write(Resources + "Localization/English.bytes", """
            {"TextDictionary": {"hello": "Hello",
                "likes": "{0} likes", "swap": "{1}{0}", "wide": "{{{0,4}|{1:0.0}}}", "blank": "",
              "eight": "{7}{6}{5}{4}{3}{2}{1}{0}", "marks": "$app$ by $maker$, $app$ $unset$"}}
            """);
        Folder.Write(Resources + "Localization/Chinese.bytes",
            """{"TextDictionary": {"hello": "你好", "blank": "空", "marks": "$app$！"}}""");
    }

    protected static ModuleContainer Container => (AppModuleContainer)AppContext.Instance.ModuleContainer!;

    /// <summary>Starts anew, so that the engine sees the files as the test has left them.</summary>
    protected AppContext Start(string language = "en")
    {
        Options.Device = new DeviceFacts { Language = language };
        Restart();
        return new SceneObject("AppContext").Add<AppContext>();
    }
}
