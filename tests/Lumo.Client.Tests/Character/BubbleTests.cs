/*
 * Checks the marks that float over the avatars: typing dots, speech, names, and the signs for
 * ready, host and publishing. A test places avatars, usually fixes the camera with LookFrom, and
 * gives orders through CharacterBubbleManager or, as text, through Run. Advance then lets the
 * marks move and fade before their text, alpha or area is read. Marks finds them as the children
 * of TrackRoot, so places are in that object's coordinates, with the middle of the screen at zero.
 */
using Lumo.App.Command;
using Lumo.App.Data;
using Lumo.Character;

namespace Lumo.Client.Tests;

public class BubbleTests : StageTest
{
    const int Friend = 2;

    [Fact]
    public void Dots_run_over_who_is_typing_until_the_words_come()
    {
        CommandManager.Instance.Init();
        TestAvatars.Put(Friend);
        Assert.Null(Shown());

        // The fields of a command are separated by tabs: its name, the user's id and whether the
        // user is typing.
        Run($"character_prepare_speak\t{Friend}\tTrue");
        Assert.Equal(".", Shown());
        Advance(0.6);
        Assert.Equal("..", Shown());

        // The line break in the message has to come out as a space in the bubble.
        Run($"character_speak\t{Friend}\t你好\nyou");
        Assert.Equal("你好 you", Shown());
        // The same wait added a dot above. Now it must change nothing, which shows that the dots
        // have stopped.
        Advance(0.6);
        Assert.Equal("你好 you", Shown());

        // Typing again keeps the former words and puts the dots after them; when it is called off,
        // only the dots go.
        Run($"character_prepare_speak\t{Friend}\tTrue");
        Assert.Equal("你好 you.", Shown());
        Run($"character_prepare_speak\t{Friend}\tFalse");
        Assert.Equal("你好 you", Shown());
    }

    /// <summary>Two people stand behind each other, as the camera sees them, and then side by side.</summary>
    [Fact]
    public void A_name_gives_way_to_who_or_what_stands_before_it_and_to_what_others_say()
    {
        const int Near = 3;
        var (far, near) = (TestAvatars.Put(Friend), TestAvatars.Put(Near));
        var marks = CharacterBubbleManager.Instance;
        LookFrom(new Vector3(0, 1.4f, 6));
        // The camera stands at z 6 and looks towards negative z, so this avatar is behind the
        // other one and its name has to fade.
        far.Node.Position = new Vector3(0, 0, -4);
        marks.ShowName(Friend, "Noa");
        marks.ShowName(Near, "Mira");
        Advance(1);
        Assert.Equal((0, 1), Alphas());

        near.Node.Position = new Vector3(1.2f, 0, 0);
        Advance(1);
        Assert.Equal((1, 1), Alphas());

        marks.Speak(Friend, "A long line that reaches over the head of whoever stands beside the one who says it");
        // Now both have the same depth, so neither hides the other. The near one is lifted to
        // bring its name to where the long line reaches, and that name gives way.
        near.Node.Position = new Vector3(0.6f, 0.55f, -4);
        Advance(1);
        Assert.Equal((1, 0), Alphas());
        // Whoever the arrow points at keeps the name, even where somebody's speech covers it.
        marks.arrowID = Near;
        Advance(1);
        Assert.Equal((1, 1), Alphas());

        (marks.arrowID, near.Node.Position) = (0, new Vector3(1.2f, 0, 0));
        // The arrow and the position were set back first, so only the wall can have an effect. It
        // is 1 wide around x 0 and stands at z -2, before the far avatar at z -4, while the near
        // one at x 1.2 is clear of it.
        var wall = new SceneObject("Wall");
        wall.Node.Position = new Vector3(0, 1, -2);
        wall.Add<BoxCollider>().Size = new Vector3(1, 2, 0.1f);
        Advance(1);
        Assert.Equal((0, 1), Alphas());

        (float, float) Alphas() => (AlphaOf(far), AlphaOf(near));

        // Single also fails when an avatar has no name mark or more than one. OrNull is needed
        // because most marks are of another kind and have no name sticker to ask for its avatar.
        static float AlphaOf(LumoCharaCon avatar) => Marks()
            .Single(mark => mark.Get<CharacterNameSticker>().OrNull()?.M_Character == avatar).Get<UiGroup>()!.Alpha;
    }

    /// <summary>They have to be seen, and stand too close for long names side by side. Beside them stands the host.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_marks_of_those_who_are_ready_or_shoot_together_stand_over_each_other(bool ready)
    {
        if (!ready) TestRoom.Be(RoomMode.multiple_match);
        var marks = CharacterBubbleManager.Instance;
        LookFrom(new Vector3(0.3f, 1.4f, 8));
        // Places 0 to 3 become users 2 to 5, who stand 0.65 apart in a row from -0.65 to 1.3.
        // Place 0 is the host, who is never marked as ready.
        foreach (var (place, side) in new[] { 0, 0.65f, -0.65f, 1.3f }.Index())
        {
            TestAvatars.Put(Friend + place).Node.Position = new Vector3(side, 0, 0);
            marks.ShowName(Friend + place, "Bartholomew Fitzgerald");
            if (ready && place > 0) marks.Ready(Friend + place);
        }

        marks.MasterClientMark(Friend);
        Advance(2);
        Picture("names-of-a-group");
        var names = Marks().Select(mark => mark.Get<CharacterNameSticker>().OrNull())
            .OfType<CharacterNameSticker>().Where(name => name.Shows).ToList();
        Assert.True(names.Count >= 3);
        // At least one name must have been lifted. Otherwise the checks below could pass just
        // because the names never came near each other.
        Assert.Contains(names, name => name.Lifted > 0);
        var host = Marks().Select(mark => mark.Get<MasterClientSticker>().OrNull()).OfType<MasterClientSticker>().Single();
        Assert.DoesNotContain(names, name => Meet(name.Area, host.Area));
        foreach (var name in names)
        {
            Assert.DoesNotContain(names, other => other != name && Meet(other.Area, name.Area));
        }

        marks.AllCancelReady();
        // Places 1 to 3 publish and the host does not, hence the three areas that are expected
        // below.
        for (var place = 1; place < 4; place++) marks.Publish(Friend + place);
        marks.CanShowPublishAllMark(true);
        Advance(2);
        Picture("a-group-publishes");
        var areas = Marks().Select(mark => mark.Get<CharacterPublishSticker>().OrNull())
            .OfType<CharacterPublishSticker>().Select(mark => mark.Area).ToList();
        Assert.Equal(3, areas.Count);
        // Shows and Area are read anew, because names may have moved or vanished since the list
        // was made.
        areas.AddRange(names.Where(name => name.Shows).Select(name => name.Area));
        Assert.DoesNotContain(areas, area => areas.Exists(other => other != area && Meet(other, area)));

        // Marks may overlap by their edges.
        static bool Meet(RectF a, RectF b)
        {
            // Two marks meet only if they overlap by more than 6 in both directions. With a from 0
            // to 100, a b that starts at 95 is still allowed, as 95 + 6 is not below 100; one that
            // starts at 93 is not.
            const float Edge = 6;
            return a.X + Edge < b.X + b.Width && b.X + Edge < a.X + a.Width
                && a.Y + Edge < b.Y + b.Height && b.Y + Edge < a.Y + a.Height;
        }
    }

    [Fact]
    public void What_others_say_moves_off_the_own_face_and_off_what_is_said_nearer_and_comes_back()
    {
        const int Near = 3;
        var (own, far, near) = (PutOwn(), TestAvatars.Put(Friend), TestAvatars.Put(Near));
        LookFrom(new Vector3(0, 1.4f, 3));
        // Both stand behind the own avatar as the camera sees them, 7 and 6 away from it in depth,
        // so their speech would land near the own face and on each other.
        far.Node.Position = new Vector3(0.2f, -0.5f, -4);
        near.Node.Position = new Vector3(-0.1f, -0.5f, -3);
        var marks = CharacterBubbleManager.Instance;
        marks.Speak(Friend, "Shall we take the cable car?");
        marks.Speak(Near, "Lovely here");
        Advance(2);
        // Brings the eyes into the coordinates of the marks. The viewport runs from 0 to 1, so 0.5
        // is taken off to put zero in the middle: 0.75 on a root 1000 wide becomes 250.
        var eyes = (Lens.ToViewport(CharacterBehaviorController.EyeAnchor(own).Position).AsVector2() - new Vector2(0.5f))
            * SceneObject.Find("TrackRoot")!.Rect.Area.Size;
        var (above, below) = (PlaceOf(far), PlaceOf(near));
        Assert.False(above.Contains(eyes) || below.Contains(eyes));
        // Y grows upwards, so the speech from farther away has to begin where the nearer one ends,
        // or higher.
        Assert.True(above.Y >= below.Y + below.Height, $"{above} lies on {below}");

        // With the own face and the nearer speaker far off to the side there is nothing left to
        // avoid, and the speech has to sink back.
        near.Node.Position = own.Node.Position = new Vector3(20, 0, 0);
        Advance(2);
        Assert.True(PlaceOf(far).Y < above.Y - 10);

        static RectF PlaceOf(LumoCharaCon avatar)
        {
            var column = Marks().Single(mark => mark.Get<CharacterSpeakStickerGroup>().OrNull()?.M_Character == avatar);
            var (place, size) = (column.Node.LocalPosition, column.Rect.Area.Size);
            return new RectF(place.X, place.Y, size.X, size.Y);
        }
    }

    [Fact]
    public void Words_that_are_said_behind_the_camera_dim_nobody_elses()
    {
        const int Behind = 3;
        var seen = TestAvatars.Put(Friend);
        LookFrom(new Vector3(0, 1.4f, 3));
        seen.Node.Position = new Vector3(0, -0.4f, -1);
        // The camera is at z 3 and looks towards negative z, so z 6 is behind it. A projection
        // that ignored this could still yield a place on the screen.
        TestAvatars.Put(Behind).Node.Position = new Vector3(0, 0, 6);
        var marks = CharacterBubbleManager.Instance;
        marks.Speak(Friend, "Shall we take the cable car up to the lake, and have a look at the town from there?");
        Advance(1);
        var column = Marks().Single(mark => mark.Get<CharacterSpeakStickerGroup>().OrNull()?.M_Character == seen);
        // Read before the second one speaks, because the column may have an alpha of its own; only
        // a change would be wrong.
        var alpha = column.Get<UiGroup>()!.Alpha;
        marks.Speak(Behind, "I would rather have a cup of tea in the square, and then we can see about the lake");
        Advance(1);
        Assert.Equal(alpha, column.Get<UiGroup>()!.Alpha);
    }

    [Fact]
    public void What_is_said_at_the_side_of_a_group_keeps_off_the_buttons_there()
    {
        const float Buttons = 180;
        TestRoom.Be(RoomMode.multiple_friend);
        LookFrom(new Vector3(0, 1.4f, 5));
        TestAvatars.Put(Friend).Node.Position = new Vector3(1, 0, 0);
        CharacterBubbleManager.Instance.Speak(Friend, "Shall we go up to the roof, or to the beach with the fire?");
        Advance(1);
        var speech = Marks().Select(mark => mark.Get<CharacterSpeakStickerGroup>().OrNull())
            .OfType<CharacterSpeakStickerGroup>().Single();
        // The right edge of the screen is at half its width, so on a screen 1080 wide the speech
        // has to end at 360 or before. The lower limit of 0 keeps it from being pushed over to the
        // other half.
        Assert.InRange(speech.Area.X + speech.Area.Width, 0, Screen.Width / 2 - Buttons);
    }

    /// <summary>Towards what lies behind the origin.</summary>
    static void LookFrom(Vector3 place)
    {
        // The brain would go on steering the camera, so it is switched off before the camera is
        // placed by hand.
        Lens.Get<CameraBrain>()!.Enabled = false;
        Lens.Fov = 60;
        Lens.Node.Place(place, Maths.FromAngles(new Vector3(0, 180, 0)));
    }

    static IEnumerable<SceneObject> Marks()
    {
        var root = SceneObject.Find("TrackRoot")!.Node;
        return Enumerable.Range(0, root.Count).Select(index => root.Child(index).Object);
    }

    static string? Shown() => SceneObject.First<CharacterSpeakSticker>().OrNull()?.text.Text;

    /// <summary>
    /// A command that fails stops the test here and not later at a bubble that is missing.
    /// </summary>
    static void Run(string line) => Assert.Equal(1, Finish(CommandManager.Instance.CommandParser(line)).resultCode);
}
