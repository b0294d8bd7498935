/*
 * Tests the helpers around panels one by one: field binding, the message bus, values stored for a
 * panel, slide animations and the default pictures. Each test builds its own small objects and
 * needs no panel stack; only the last loads the start scene. MessageManager and
 * PanelPropertySettingManager are reached through shared state, so the tests use message and panel
 * names of their own.
 */
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.Client.Tests;

public class PanelToolTests : ClientTest
{
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Fields_take_the_components_of_their_names(bool nonPublic, bool rebind)
    {
        var owner = new SceneObject("Owner", rect: true).Add<Bound>();
        // The children are inactive, so the binder has to find those as well.
        Button Child(string name) => new SceneObject(name, owner.Node, rect: true) { Active = false }.Add<Button>();
        var (twice, preset, hidden) = (Child("twice"), Child("preset"), Child("hidden"));
        // A second "twice" without a Button: the first one is bound, and this one accounts for the
        // single log line.
        _ = new SceneObject("twice", owner.Node, rect: true);
        // The child "plain" does two jobs: its button is the value preset already holds, and its
        // name matches a SceneObject field that must stay null.
        var before = owner.preset = Child("plain");

        FieldBinder.Bind(owner, nonPublic, rebind);
        Assert.Same(twice, owner.twice);
        // A field that is already set keeps its value unless rebind is true.
        Assert.Same(rebind ? preset : before, owner.preset);
        Assert.Same(nonPublic ? hidden : null, owner.hidden);
        Assert.Null(owner.plain);
        Assert.Single(Logged, line => line.Contains("Component not found: twice"));
    }

    [Fact]
    public void A_message_reaches_each_handler_once_even_after_one_that_throws()
    {
        var (bus, heard) = (MessageManager.Instance, new List<object?>());
        void Hear(string message, object? sender, object? data) => heard.Add(data);
        bus.SubscribeMessage("m", (_, _, _) => throw new InvalidOperationException("deaf"));
        bus.SubscribeMessage("m", Hear);
        // Subscribed twice but called once, and a single unsubscribe removes it. That leaves 1 as
        // the only value heard.
        bus.SubscribeMessage("m", Hear);
        bus.BroadcastMessage("m", null, 1);
        bus.UnsubscribeMessage("m", Hear);
        bus.BroadcastMessage("m", null, 2);
        bus.BroadcastMessage("other", null, 3);
        Assert.Equal([1], heard);
        ExpectLogged("Message Handler Error for message 'm'");
        ExpectLogged("deaf");
    }

    [Fact]
    public void Values_left_for_a_panel_are_kept_apart_by_name_and_type()
    {
        PanelPropertySettingManager<bool>.SetVirtual("Own", "refreshData", false);
        // The later value replaces the earlier one. A name never set, or set only for another
        // type, gives the default of the type asked for.
        PanelPropertySettingManager<bool>.SetVirtual("Own", "refreshData", true);
        Assert.True(PanelPropertySettingManager<bool>.GetVirtual("Own", "refreshData"));
        Assert.False(PanelPropertySettingManager<bool>.GetVirtual("Own", "other"));
        Assert.Equal(0, PanelPropertySettingManager<int>.GetVirtual("Own", "refreshData"));
    }

    /// <summary>
    /// The piece is 300 by 120 with its home at (20, 40). Going out replaces one coordinate by the
    /// full size, so left gives x = -300 and not -280, and the other coordinate stays.
    /// </summary>
    [Theory]
    [InlineData(UIObjectAnimationHelper.Left, -300, 40)]
    [InlineData(UIObjectAnimationHelper.Right, 300, 40)]
    [InlineData(UIObjectAnimationHelper.Bottom, 20, -120)]
    [InlineData(UIObjectAnimationHelper.Top, 20, 120)]
    public void A_piece_slides_out_and_back_to_its_first_home(int side, float x, float y)
    {
        var (piece, helper, ends) = (new SceneObject("piece", rect: true), new UIObjectAnimationHelper(), 0);
        (piece.Rect.SizeDelta, piece.Rect.AnchoredPosition) = (new Vector2(300, 120), new Vector2(20, 40));
        helper.PrepareForUIAnimation(piece);
        helper.PlayExitAnimation(piece, side, () => ends++);
        Advance(0.35);
        Assert.Equal(new Vector2(x, y), piece.Rect.AnchoredPosition);

        // Called while the piece is outside. The home from the first call has to survive, or the
        // piece would return to where it already is.
        helper.PrepareForUIAnimation(piece);
        helper.PlayEnterAnimation(piece, side, () => ends++);
        Advance(0.35);
        Assert.Equal((new Vector2(20, 40), 2), (piece.Rect.AnchoredPosition, ends));
    }

    [Fact]
    public void The_start_scene_brings_every_default_picture_and_finds_them_by_rarity_and_kind()
    {
        LoadDemo();
        var defaults = UIDefaultResources.Instance;
        foreach (var field in typeof(UIDefaultResources).GetFields())
            Assert.True(field.GetValue(defaults) is not (null or Array { Length: 0 }), field.Name);
        Assert.Equal("default_profile_head", defaults.defaultProfileHead.Name);

        var stars = Enumerable.Range(0, 7).ToList();
        // IndexOf gives -1 when the getter's result is not in the array. Here 1 to 3 stars share
        // the first background, 4 and 5 have their own, and 0 and 6 have none.
        Assert.Equal(
            [-1, 0, 0, 0, 1, 2, -1],
            stars.Select(star => Array.IndexOf(defaults.roleSuitBg, defaults.GetSuitBg(star))));
        Assert.Equal(
            [-1, -1, -1, 0, 1, 2, -1],
            stars.Select(star => Array.IndexOf(defaults.roleSuitItemStarIcon, defaults.GetSuitItemCellStarIcon(star))));
        // The same numbers 0 to 6 now serve as currency kinds, of which only 1 to 4 have an icon.
        Assert.Equal(
            [null, defaults.coin, defaults.diamond, defaults.sparkle, defaults.gachaCoin, null, null],
            stars.Select(defaults.GetCurrencyIconTexture));
        Assert.Same(defaults.bodyTypeSprites1[0], defaults.GetBodyTypeSprite(0, 0));
        // The second argument picks the set, and the high index 9 gives its last sprite.
        Assert.Same(defaults.bodyTypeSprites2[^1], defaults.GetBodyTypeSprite(9, 1));
    }

    /// <summary>
    /// The field names must equal the child names above. Type, visibility and starting value are
    /// what the binding test varies.
    /// </summary>
    public class Bound : Component
    {
        public Button? twice, preset;
        public SceneObject? plain;
        internal Button? hidden = null;
    }
}
