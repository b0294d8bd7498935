using Orvin.Framework.Localization.UI;

namespace Lumo;

/// <summary>
/// What every program that runs the client has to tell the engine: the desktop program, the tools and the tests.
/// </summary>
public static class ClientSetup
{
    /// <summary>Adds the client's classes and, unless the options name other content, the built one.</summary>
    public static EngineOptions Apply(EngineOptions options)
    {
        options.Types = [.. options.Types.Union([typeof(ClientSetup).Assembly, typeof(UILocaleText).Assembly])];
        if (options.Content == "") options.Content = ContentFolders.Built;
        options.LinkSchemes = [.. options.LinkSchemes.Union(App.WebViewPanel.OutsideSchemes)];
        UILocaleText.RegisterShorthand();
        return options;
    }
}
