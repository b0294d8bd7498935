/*
 * Walks through the regions of the face and body menus by taps, once in each of two languages, and
 * takes a picture of the screens on the way. Visit does the round for one menu: tap a cell, pass
 * through the presets if there are any, note the editor and go back to the menu.
 */
using Lumo.App.Panel;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class EditorTourTests : EditorTest
{
    [Theory]
    [InlineData(LanguageCode.English)]
    [InlineData(LanguageCode.Chinese)]
    public void Every_region_is_reached_by_taps_and_left_again(LanguageCode language)
    {
        LocalizationManager.Instance.SetLanguage(language);
        Panels.PushPanel(ScreenName.FacePanel);
        Visit<FacePanel>("FaceRegion", 9, "custFaceBtn", language);
        Panels.PushPanel(ScreenName.BodyPanel);
        Visit<BodyPanel>("BodyRegion", 7, "custBodyBtn", language);
    }

    static string Shown => Panels.GetCurrentPanelName()!;

    void Visit<TMenu>(string cell, int count, string fineTune, LanguageCode language) where TMenu : BasePanel
    {
        var visited = new HashSet<string>();
        Top<TMenu>();
        Picture($"{language} {Shown}");
        for (var i = 1; i <= count; i++)
        {
            Play($"tap {cell}[{i}]");
            var presets = Leave<TMenu>();
            // Some cells open their editor directly; others show presets first, and there the
            // fine-tune button leads on to the editor.
            if (presets is RegionPresetPanel)
            {
                Play("wait PresetCell\nwait 0.6");
                Picture($"{language} {typeof(TMenu).Name} {i}");
                Play($"tap {fineTune}");
                Until(() => !Panels.PanelChanging && Panels.GetCurrentPanel() != presets);
            }

            visited.Add(Shown);
            Play("wait 0.6");
            Picture($"{language} {Shown}");
            // The way back takes one exit from a direct editor and two where presets lie in
            // between, so it loops until the menu is on top.
            while (Panels.GetCurrentPanel() is not TMenu)
            {
                Play($"tap {Shown}/exitButton");
                Until(() => !Panels.PanelChanging);
            }
        }

        // Names in a set count once, so two cells that open the same editor make this fail.
        Assert.Equal(count, visited.Count);
    }

    /// <summary>Waits until another screen than the menu is there.</summary>
    static BasePanel Leave<TMenu>() where TMenu : BasePanel
    {
        Until(() => !Panels.PanelChanging && Panels.GetCurrentPanel() is not TMenu);
        return Panels.GetCurrentPanel()!;
    }
}
