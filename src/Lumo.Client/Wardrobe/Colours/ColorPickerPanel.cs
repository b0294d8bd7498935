using static Lumo.App.Panel.ColorChangePanel;

namespace Lumo.App.Panel;

/// <summary>Mixes any colour; the avatar shows it at once. Who leaves without saving gets the former one back.</summary>
public class ColorPickerPanel : BasePanel
{
    const float Darkest = 0.02f, Brightest = 0.98f, OtherAlpha = 0.3f;

    public Button saveButton, exitButton, dominantColor, specularColor;
    public ColorPicker colorBoard;
    public RectNode colorPickerUI, bottomPanel;

    /// <summary>Chooses between a colour and its shine, for those that have one.</summary>
    public SceneObject specularPickerUI;

    public Image dCheckmark, sCheckmark;

    readonly SlidingPieces _pieces = new();
    ColorChangePanelData? _choice;
    Action? _putBack;
    bool _isSpecular;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        saveButton.Clicked.Add(Save);
        _pieces.Add(bottomPanel, UIObjectAnimationHelper.Bottom);
        _choice = data as ColorChangePanelData;
        if (_choice == null) return;

        _putBack = _choice.Remember();
        if (!_choice.showAlpha) RemoveAlpha();
        specularPickerUI.Active = _choice.specularColorListName != "";
        dominantColor.Clicked.Add(() => Mix(isSpecular: false));
        specularColor.Clicked.Add(() => Mix(isSpecular: true));
        colorBoard.Picked.Add(Pick);
        Mix(isSpecular: false);
    }

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;

        // The sheet is as high as its content, which has no size before its first layout.
        Ui.Rebuild(Rect);
        CameraDirector.Instance.StandAbove(bottomPanel.Area.Height / Rect.Area.Height);
        _pieces.Enter(() => Panels.PanelFinishedAnimation(this));
    }

    public override void StartExitAnimation()
    {
        CameraDirector.Instance.StandAbove(0);
        _pieces.Exit(() => Panels.PanelFinishedAnimation(this));
    }

    /// <summary>Who is called away has been asked about the colour, too, and it stays as they said.</summary>
    public override bool CanPopPanel()
    {
        _putBack?.Invoke();
        return true;
    }

    void RemoveAlpha()
    {
        var strip = colorBoard.AlphaPart;
        var area = colorPickerUI.Get<LayoutItem>()!;
        area.MinHeight = area.Height -= strip.Area.Height;
        strip.Object.Active = colorBoard.WithAlpha = false;
    }

    void Mix(bool isSpecular)
    {
        _isSpecular = isSpecular;
        dominantColor.Get<UiGroup>()!.Alpha = isSpecular ? OtherAlpha : 1;
        specularColor.Get<UiGroup>()!.Alpha = isSpecular ? 1 : OtherAlpha;
        colorBoard.Shown = Present(isSpecular);
        ShowBoth();
    }

    Color Present(bool isSpecular) => _choice!.GetAssetColor(isSpecular) ?? new(Brightest, Brightest, Brightest);

    void ShowBoth()
    {
        dCheckmark.Color = Present(isSpecular: false) with { A = 1 };
        sCheckmark.Color = Present(isSpecular: true) with { A = 1 };
    }

    // Neither black nor white leaves anything of the light on a material.
    void Pick(Color color)
    {
        _choice!.DoChangeColorProperty(new(Within(color.R), Within(color.G), Within(color.B), color.A), _isSpecular,
            exact: true).Forget();
        ShowBoth();

        static float Within(float channel) => Math.Clamp(channel, Darkest, Brightest);
    }

    void Save()
    {
        _putBack = null;
        if (_choice is { colorListName: not "" })
        {
            ColorConfigManager.Instance.AddNewColor(
                _choice.colorListName, Present(isSpecular: false), _choice.specularColorListName,
                Present(isSpecular: true));
        }

        Close();
    }
}
