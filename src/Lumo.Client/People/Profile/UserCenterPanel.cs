using Lumo.App.Panel;

namespace Lumo.App.User;

/// <summary>The page of a person.</summary>
public partial class UserCenterPanel : BasePanel
{
    const float FadeSeconds = 2;

    public ProfileView page;
    public Button exitButton, exitButtonBlack;

    UserCenterData _centerData = new();

    /// <param name="data">A <see cref="UserCenterData"/>.</param>
    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        exitButtonBlack.Clicked.Add(Close);
        if (data is not UserCenterData given) return;
        _centerData = given;
        _centerData._onLoad?.Invoke();
        page.Source.Gone += () => Leave().Forget();
        page.Init(_centerData.id);
        page.Refresh();
    }

    /// <summary>The music of the place makes way for that of the films.</summary>
    public override void OnBeforeEnter()
    {
        _centerData._onEnterBefore?.Invoke();
        AudioMixerManager.Instance.ControlMapBGM_Volume(0, FadeSeconds);
    }

    /// <summary>The next page may be a profile too.</summary>
    public override void OnBeforeExit()
    {
        if (Panels.currentPanel is not UserCenterPanel) AudioMixerManager.Instance.ControlMapBGM_Volume(1, FadeSeconds);
    }

    public override void OnUnload() => _centerData._onExitFinish?.Invoke();

    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.UserCenterPanel_GetPanelDisplayName);

    async Task Leave()
    {
        await Wait.Until(() => !Panels.PanelChanging);
        Close();
    }
}
