namespace Lumo.App.Panel;

/// <summary>Seven layers of make-up, each a pattern with its colour, and the glitter of the eye shadow.</summary>
public class MakeUpCustomizePanel : HeadRegionPanel
{
    public PatternChangeButton eyeShadow, eyeShadowDwon, cheekRed, lipstick, facePattern1, facePattern2, facePattern3;
    public ColorChangeButton eyeShadowColor, eyeShadowColorDown, cheekRedColor, lipstickColor;
    public ColorChangeButton facePatternColor1, facePatternColor2, facePatternColor3;
    public ToggleChangeButton shadowSpark;
    public SliderChangeButton SparkRange;

    protected override void BindCells()
    {
        Bind(eyeShadow, "eyeshadow", "pid_eyeshadow_texture", eyeShadowColor, "pid_eyeshadow_color");
        Bind(eyeShadowDwon, "eyeshadowlow", "pid_EyewShadowlowTexeure_texture",
            eyeShadowColorDown, "pid_EyeShadowLowColor_color");
        Bind(cheekRed, "cheek", "pid_cheek_texture", cheekRedColor, "pid_cheek_color");
        Bind(lipstick, "lipstick", "pid_lipstick_texture", lipstickColor, "pid_lipstick_color");
        Bind(facePattern1, "facePattern", "pid_facePattern1_Texture", facePatternColor1, "pid_facePattern1_Color");
        Bind(facePattern2, "facePattern", "pid_facePattern2_Texture", facePatternColor2, "pid_facePattern2_Color");
        Bind(facePattern3, "facePattern", "pid_facePattern3_Texture", facePatternColor3, "pid_facePattern3_Color");

        Bind(SparkRange, ["pid_SparkRange_float"]);
        Bind(shadowSpark, ToggleChangeCallback, "pid_EnableEyeShadowLowSpark_bool", "pid_EnableEyeShadowSpark_bool");
        var hasShadow = !eyeShadow.empty || !eyeShadowDwon.empty;
        shadowSpark.Allow(hasShadow);
        SparkRange.Allow(hasShadow);
    }

    static void Bind(PatternChangeButton pattern, string list, string texture, ColorChangeButton color, string ink)
    {
        Bind(pattern, list, none: true, [texture]);
        Bind(color, list == "facePattern" ? "facePattern_color" : "makeupcolor", alpha: true, ink);
        new FaceProperty(pattern, color).CheckIsEmpty();
    }

    /// <summary>The strength shows only while there is glitter.</summary>
    void ToggleChangeCallback(string value)
    {
        if (value is not ("0" or "1")) return;
        if (value == "0") SliderControl.Close();
        SparkRange.Object.Active = value == "1";
        SparkRange.Mark(false);
    }
}
