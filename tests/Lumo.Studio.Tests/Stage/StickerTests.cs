using Lumo.App;
using Lumo.App.Panel;

namespace Lumo.Client.Tests;

public class StickerTests : StageTest
{
    const int OfText = 5, OfPicture = 6;

    static readonly Vector2 Middle = new(Screen.Width / 2f, Screen.Height / 2f);

    static StickersControl Stickers => StickersControl.Instance;

    [Fact]
    public void There_is_room_for_five_of_each_kind()
    {
        var places = Enumerable.Range(0, 5).Select(_ => At(Add("stk_star", OfPicture))).ToList();
        Near(Middle, places[0]);
        Assert.All(places, place => Assert.Single(places, other => Vector2.Distance(place, other) < 300));
        Assert.False(Finish(Stickers.AddNewSticker(new() { assetAddress = "stk_star", assetType = OfPicture })));
        Add("stk_text_pill", OfText);
        Tap(Middle + new Vector2(0, 130));
        Stickers.DeleteItem();
        Add("stk_star", OfPicture);

        Assert.False(Finish(Stickers.AddNewSticker(null)));
        Assert.False(Finish(Stickers.AddNewSticker(new() { assetAddress = "no such sticker", assetType = OfPicture })));
        AllowLogged("no such sticker");

        var late = Stickers.AddNewSticker(new() { assetAddress = "stk_heart", assetType = OfText });
        Stickers.ClearAll();
        Assert.False(Finish(late));
        Frames(2);
        Assert.False(SceneObject.First<StickerBase>());
    }

    [Fact]
    public void A_sticker_is_dragged_turned_and_sized_and_stays_so()
    {
        var (star, heart) = (Add("stk_star", OfPicture), Add("stk_heart", OfPicture));
        Drag(At(heart), Middle + new Vector2(200, -300));
        Assert.Same(heart, Stickers.selectedSticker);
        Near(Middle + new Vector2(200, -300), At(heart));

        // The handle sits at the lower right corner; twice as far from the middle is too far.
        var corner = Stickers.Border.zoomButton.Node.Position.AsVector2();
        var way = corner - At(heart);
        Drag(corner, At(heart) + new Vector2(-way.Y, way.X) * 1.5f);
        Assert.Equal(540, heart.Rect.Area.Width, 8f);
        Assert.Equal(90, heart.Node.Angles.Z, 2f);
        Drag(Stickers.Border.zoomButton.Node.Position.AsVector2(), At(heart) + way * 3);
        Assert.InRange(heart.Rect.Area.Width, 540, 650);

        var width = heart.Rect.Area.Width;
        Tap(new Vector2(60, 2000));
        Assert.Null(Stickers.selectedSticker);
        Assert.False(Stickers.Border.Object.Active);
        Near(Middle + new Vector2(200, -300), At(heart));
        Assert.Equal((width, 360), (heart.Rect.Area.Width, star.Rect.Area.Width));

        Tap(At(heart));
        Assert.Equal(width, Stickers.Border.Rect.Area.Width, 1f);
        Tap(Stickers.Border.closeButton.Node.Position.AsVector2());
        Frames(2);
        Assert.False(heart);
        Assert.True(star);
    }

    [Fact]
    public void A_sticker_that_is_placed_above_a_sheet_stays_there_on_the_stage()
    {
        var crown = Add("stk_crown", OfPicture);
        Drag(At(crown), Middle + new Vector2(200, 300));
        StageView.MakeRoomFor(Screen.Height / 2f);
        Play("wait 1");
        var middleOfStage = Middle + new Vector2(0, Screen.Height / 4f);
        Near(middleOfStage + new Vector2(100, 150), At(crown));
        Drag(At(crown), middleOfStage);
        StageView.MakeRoomFor(0);
        Play("wait 1");
        Near(Middle, At(crown));
    }

    [Fact]
    public void Texts_are_written_in_a_popup_and_travel_as_one()
    {
        Assert.Equal("", Stickers.GetText());
        foreach (var (asset, text) in (ValueTuple<string, string>[])
            [("stk_text_pill", "A"), ("stk_text_plain", "B"), ("stk_text_gold", "")])
        {
            var sticker = (TextStickerItem)Add(asset, OfText);
            Assert.True(sticker.placeholder.Object.Active);
            Tap(At(sticker));
            Assert.Same(sticker, Stickers.selectedSticker);
            Play("wait 1");
            Tap(At(sticker));
            Play("wait TextStickerSettingPopupPanel");
            if (text != "") Play($"type {text}");
            Play("tap TextStickerSettingPopupPanel/closeButton\nwait gone TextStickerSettingPopupPanel");
            Assert.Equal(text == "", sticker.placeholder.Object.Active);
            Assert.Equal(text == "" ? sticker.placeholderColor : sticker.textColor, sticker.inputText.Color);
        }

        Assert.Equal("‡A‡B", Stickers.GetText());
        Tap(Middle);
        Stickers.CanvasRaycast = false;
        Assert.Null(Stickers.selectedSticker);
        Tap(Middle);
        Assert.Null(Stickers.selectedSticker);
    }

    [Fact]
    public void An_empty_text_is_not_filmed()
    {
        var sticker = (TextStickerItem)Add("stk_text_pill", OfText);
        RecordingSetup.Instance.PrepareRecording();
        Assert.Equal((false, false), Shown());
        RecordingSetup.Instance.EndRecording();
        Assert.Equal((true, true), Shown());

        (bool, bool) Shown() => (sticker.placeholder.Object.Active, sticker.textureBG.Object.Active);
    }

    static StickerBase Add(string asset, int type)
    {
        var before = SceneObjects();
        Assert.True(Finish(Stickers.AddNewSticker(new() { assetAddress = asset, assetType = type })));
        Frames(2);
        return SceneObjects().Except(before).Single();

        static List<StickerBase> SceneObjects()
        {
            List<StickerBase> found = [];
            Stickers.MainCanvas!.AllInChildren(found, inactive: true);
            return found;
        }
    }

    static Vector2 At(StickerBase sticker) => sticker.Node.Position.AsVector2();

    static void Near(Vector2 expected, Vector2 place) => Assert.InRange(Vector2.Distance(expected, place), 0, 3);

    static void Tap(Vector2 at)
    {
        Input.Tap(at);
        Frames(3);
    }

    static void Drag(Vector2 from, Vector2 to)
    {
        Input.Feed(TouchPhase.Began, from);
        Frames();
        for (var i = 1; i <= 10; i++)
        {
            Input.Feed(TouchPhase.Moved, Vector2.Lerp(from, to, i / 10f));
            Frames();
        }

        Input.Feed(TouchPhase.Ended, to);
        Frames(2);
    }
}
