using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Sets the angle of view of the stage.</summary>
public class SightPopupPanel : SheetPopupPanel
{
    public RectNode bottomPanel;
    public Slider fovSlider;
    public Label fovValue;
    public Image exitTarget;
    public Sprite worldExitTex, singleExitTex;

    protected override RectNode Sheet => bottomPanel;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        var stage = CameraManager.Instance.GetController()!;
        if (UserRoom.IsWorld) exitTarget.Sprite = worldExitTex;
        fovSlider.Changed.Add(angle =>
        {
            stage.SetCameraFOV(angle);
            ShowValue();
        });

        // A look at the lens of a shot does not change it.
        fovSlider.SetSilently(stage.M_Camera.Fov);
        ShowValue();
    }

    void ShowValue() => fovValue.Text = $"{(int)fovSlider.Value}";
}
