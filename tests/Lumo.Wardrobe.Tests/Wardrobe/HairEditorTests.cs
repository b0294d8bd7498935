/*
 * Checks what a newly chosen hair part inherits, and which cells of the hair editors sleep. Set
 * prepares the look of single parts, Choose swaps the fringe the way the list of parts would, and
 * LookOfFringe reads back three of its properties. Which editor is on top decides the source of
 * the look, so the order of opening and choosing matters.
 */
using Lumo.App.Panel;
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class HairEditorTests : EditorTest
{
    const string Purple = "9B6BF2FF", Green = "3DB97AFF";

    [Fact]
    public void A_new_fringe_looks_like_the_back_hair_and_in_its_own_editor_like_the_one_before()
    {
        Set(Avatar, Part(AssetTypeKey.hairBack), "mainhair_color", Purple);
        Set(Avatar, Part(AssetTypeKey.hairBack), "GlossTexture_texture", "pat_glosstexture_02");
        Set(Avatar, Part(AssetTypeKey.hairFront), "mainhair_color", Green);
        Open<FacePanel>();
        Open<HairCustomizePanel>();
        Play("wait 1\npicture hair");

        Choose("cn_hair_front_curtain");
        // The fringe was green before, so purple and the gloss texture can only come from the back
        // hair.
        Assert.Equal((Purple, Purple, "pat_glosstexture_02"), LookOfFringe());

        Play("tap customizeFrontHair\nwait text Fringe\npicture fringe\ntap Hair_HighCustomizePanel/exitButton");
        var editor = Top<HairCustomizePanel>();
        // This changes the main colour alone. The fringe now differs from the back hair in one
        // value, which tells whether the next fringe copies its predecessor (green, purple) or the
        // back hair (purple, purple).
        Set(Avatar, Part(AssetTypeKey.hairFront), "mainhair_color", Green);
        editor.customizeFrontHair.Get<Button>()!.Clicked.Invoke();
        Top<Hair_HighCustomizePanel>();
        Choose("cn_hair_front_quiff");
        Assert.Equal((Green, Purple, "pat_glosstexture_02"), LookOfFringe());
    }

    [Fact]
    public void A_layer_without_texture_sleeps_and_so_does_everything_without_hair()
    {
        Avatar.RemoveSingleUseAsset(AssetTypeKey.hairSide);
        var side = Open<Hair_HighCustomizePanel>(new HairHighCustomizeData(AssetTypeKey.hairSide));
        // Without side hair even the main colour and the choice of a gloss texture are asleep.
        Assert.True(Sleeps(side.mainHairColorButton) && Sleeps(side.HairGlossTexture[0]));
        Panels.PopPanel();
        Top<BodyPanel>();

        Set(Avatar, Part(AssetTypeKey.hairBack), "GlossTexture2_texture", "pat_glosstexture_02");
        var back = Open<Hair_HighCustomizePanel>(new HairHighCustomizeData(AssetTypeKey.hairBack));
        // With hair present, the choice of a texture stays awake even for a layer that has none,
        // so that one can be picked.
        Assert.False(Sleeps(back.mainHairColorButton) || Sleeps(back.HairGlossTexture[0]));
        // Only the second layer was given a texture above, so its colour and tiling wake while
        // those of the other three sleep.
        Assert.Equal([true, false, true, true], back.HairGlossColor.Select(Sleeps));
        Assert.Equal([true, false, true, true], back.tilling_xButton.Select(Sleeps));
    }

    [Fact]
    public void A_hidden_back_hair_counts_as_none()
    {
        Avatar.DisableHairBack();
        Open<HairCustomizePanel>();
        var parts = new List<AssetChangeButton>();
        Top<HairCustomizePanel>().AllInChildren(parts);
        // The second cell stands for the back hair. It must show no selection while hidden, and
        // the first cell must keep its own.
        Assert.Equal("", parts[1].data!.currentSelection);
        Assert.NotEqual("", parts[0].data!.currentSelection);
    }

    static bool Sleeps(EditorCell cell) => cell.Get<UiGroup>().OrNull()?.Frozen == true;

    CharacterAssetInfoBase Part(AssetTypeKey type) => Avatar.GetCharacterSingleUseAssetByKey(type)!;

    (string?, string?, string?) LookOfFringe()
    {
        var fringe = Part(AssetTypeKey.hairFront);
        return (Value("mainhair_color"), Value("starthair_color"), Value("GlossTexture_texture"));

        string? Value(string id) =>
            Avatar.GetAssetProperty(fringe, fringe.FindConfigInfoEntriesById("pid_" + id)![0].key);
    }

    /// <summary>Does to the first cell of the editor what the list of parts above it does.</summary>
    void Choose(string fringe)
    {
        var editor = Panels.GetCurrentPanel()!;
        var choice = editor.InChildren<AssetChangeButton>()!.data!;
        // The editor is told that it is being left before the part changes, as it would be with
        // the list opened above it. The callback then gets the new part, which is when the look is
        // passed on.
        editor.OnBeforeExit();
        choice.callback!(Wear(Avatar, fringe).newAssetInfo);
        Frames(3);
    }
}
