using Lumo.AssetBundles;
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

/// <summary>The eyes, both at once or each of its own.</summary>
public class EyeCustomizePanel : HeadRegionPanel
{
    /// <summary>What can differ between the eyes; "{0}" is L or R.</summary>
    static readonly string[] OfEachEye =
    [
        "pid_eyeball_{0}_texture", "pid_eyegradient_{0}_texture", "pid_eyeball_{0}_color", "pid_eyeball_{0}_color1",
        "pid_eyeball_{0}_blendalpha", "pid_EmbellishmentTexture_{0}_texture", "pid_EmbellishmentColor_{0}_color",
    ];

    public PatternChangeButton eyeBall, eyegradient, EmbellishmentTexture, eyeWhite, hightLightUp, hightLightDown;
    public PatternChangeButton leftEyeBall, lefteyegradient, leftEmbellishmentTexture;
    public PatternChangeButton rightEyeBall, righteyegradient, rightEmbellishmentTexture;
    public ColorChangeButton eyeBallColor1, eyeBallColor2, EmbellishmentColor, eyeWhiteUp, eyeWhiteDown, highLightAlpha;
    public ColorChangeButton lefteyeBallColor1, lefteyeBallColor2, leftEmbellishmentColor;
    public ColorChangeButton righteyeBallColor1, righteyeBallColor2, rightEmbellishmentColor;
    public SliderChangeButton pupilStrength, leftPupilStrength, rightPupilStrength;
    public SliderChangeButton pupilWidth, pupilHeight, pupilUpDown, pupilLeftRight;

    /// <summary>On: each eye has its own cells.</summary>
    public FlipSwitch NoNormalToggle;

    public SceneObject bothEyes, eachEye;

    static CharacterAssetInfoBase? Head => Avatar.OrNull()?.GetCharacterSingleUseAssetByKey(AssetTypeKey.head);

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Cells.AddRange([leftPupilStrength, rightPupilStrength]);

        // Set, not flipped: opening the editor must not copy an eye.
        NoNormalToggle.IsOn = OfEachEye.Any(EyesDiffer);
        (eachEye.Active, bothEyes.Active) = (NoNormalToggle.IsOn, !NoNormalToggle.IsOn);
    }

    /// <summary>The user wants to edit each eye.</summary>
    public void NormalColor()
    {
        BindCells();
        SliderControl.Close();
    }

    /// <summary>The user wants both eyes alike: the right one becomes like the left.</summary>
    public void DifferentColor() => MakeEyesAlike().Forget();

    protected override void BindCells()
    {
        BindEyes("LR", eyeBall, eyegradient, eyeBallColor1, eyeBallColor2, EmbellishmentTexture, EmbellishmentColor);
        BindEyes("L", leftEyeBall, lefteyegradient, lefteyeBallColor1, lefteyeBallColor2, leftEmbellishmentTexture,
            leftEmbellishmentColor);
        BindEyes("R", rightEyeBall, righteyegradient, righteyeBallColor1, righteyeBallColor2, rightEmbellishmentTexture,
            rightEmbellishmentColor);
        BindWhitesAndLights();

        Bind(pupilStrength, Of("LR", "pid_eyeball_{0}_blendalpha"));
        Bind(leftPupilStrength, Of("L", "pid_eyeball_{0}_blendalpha"));
        Bind(rightPupilStrength, Of("R", "pid_eyeball_{0}_blendalpha"));
        Bind(pupilWidth, Of("RL", "pid_eyeball_{0}_scalex"));
        Bind(pupilHeight, Of("RL", "pid_eyeball_{0}_scaley"));
        Bind(pupilUpDown, Of("LR", "pid_eyeball_{0}_offsety"));
        Bind(pupilLeftRight, Of("LR", "pid_eyeball_{0}_offsetx"), [null, Mirrored]);

        // A decoration on one eye is enough for the colour of both.
        EmbellishmentColor.Allow(!leftEmbellishmentTexture.empty || !rightEmbellishmentTexture.empty);
    }

    static float Mirrored(float value) => 0 - value;

    static string[] Of(string eyes, string id) => [.. eyes.Select(eye => string.Format(id, eye))];

    static void BindEyes(
        string eyes, PatternChangeButton iris, PatternChangeButton gradient, ColorChangeButton color1,
        ColorChangeButton color2, PatternChangeButton decoration, ColorChangeButton decorationColor)
    {
        Bind(iris, "eyeball_texture", none: false, Of(eyes, "pid_eyeball_{0}_texture"));
        Bind(gradient, "eyegradient", none: false, Of(eyes, "pid_eyegradient_{0}_texture"));
        Bind(color1, "eyeball_color", alpha: false, Of(eyes, "pid_eyeball_{0}_color"));
        Bind(color2, "eyeball_color", alpha: false, Of(eyes, "pid_eyeball_{0}_color1"));
        Bind(decoration, "Embellishment", none: true, Of(eyes, "pid_EmbellishmentTexture_{0}_texture"));
        Bind(decorationColor, "Embellishment_color", alpha: true, Of(eyes, "pid_EmbellishmentColor_{0}_color"));
        new FaceProperty(decoration, decorationColor).CheckIsEmpty();
    }

    void BindWhitesAndLights()
    {
        Bind(eyeWhite, "eyewhite", none: true, ["pid_eyewhite_mask"]);
        Bind(eyeWhiteUp, "eyewhite_color", alpha: false, "pid_eyewhite_color1");
        Bind(eyeWhiteDown, "eyewhite_color", alpha: false, "pid_eyewhite_color0");
        new FaceProperty(eyeWhite, eyeWhiteUp, eyeWhiteDown).CheckIsEmpty();

        Bind(hightLightUp, "highlightup", none: true, ["pid_highlightup"]);
        Bind(hightLightDown, "highlightdown", none: true, ["pid_highlightdown"]);
        Bind(highLightAlpha, "eyeball_color", alpha: true,
            [.. Of("LR", "pid_eyeball_{0}_highlightupcolor"), .. Of("LR", "pid_eyeball_{0}_highlightdowncolor")]);
        highLightAlpha.Allow(!hightLightUp.empty || !hightLightDown.empty);
    }

    static AssetConfigInfoEntry? Property(string id, string eye) =>
        Head.OrNull()?.FindConfigInfoEntriesById(string.Format(id, eye))?[0];

    static bool EyesDiffer(string id) => Property(id, "L") is { } left && Property(id, "R") is { } right
        && BoundProperty.ValueOf(Avatar!, Head!, left) != BoundProperty.ValueOf(Avatar!, Head!, right);

    async Task MakeEyesAlike()
    {
        foreach (var id in OfEachEye.Where(EyesDiffer).ToArray())
        {
            if (!Head) return;
            var value = BoundProperty.ValueOf(Avatar!, Head, Property(id, "L")!);
            await Avatar!.ChangeAssetProperty(Head, Property(id, "R")!.key, value, AssetLoadMode.Normal);
            Avatar.OrNull()?.configChanged = true;
        }

        if (!this) return;
        BindCells();
        SliderControl.Close();
    }
}
