/*
 * Plays visits to the shared world with the real program, a test server and, where needed, a
 * scripted friend who speaks to that server directly. The constructor signs in and waits at home;
 * Enter goes to the map, and Join may follow only then, as it sends the friend to the map the user
 * is on. The user acts through Play, Input or direct calls, and Until waits for the effect on the
 * screen or in the data. Report answers for the friend in motions for two, and Late holds back the
 * server's answer about a thing while something else happens. Server switches stage refusals,
 * pushes and breaks.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.InteractPanel;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.App.Tool;
using Lumo.Character;
using Lumo.Server;
using Lumo.World.Element;

namespace Lumo.Client.Tests;

/// <summary>A visit to the shared world, from the tap at home until the user is there again.</summary>
public class WorldVisitTests : AppTest
{
    /// <summary>
    /// Ids of the two motions for pairs; the second also has a button of its own in the panel.
    /// </summary>
    const ulong HighFive = 500026, AddFriend = 500055;

    readonly long _own;

    public WorldVisitTests()
    {
        _own = HaveSignedIn();
        StartApp();
        Reach(ScreenName.MainPanel);
        // The home tab can show before the link and the avatar are ready, and the tests need all
        // three.
        Until(() => LumoNetworkManager.Instance.isLogin && IsThere(_own));
    }

    static WorldManager World => WorldManager.Instance;

    /// <summary>
    /// Found anew on each use, so that after a second visit it is the field then on the screen.
    /// </summary>
    static TextInput Field => SceneObject.First<LumoUserSpeakInputField>()!.Get<TextInput>()!;

    [Fact]
    public void Two_people_see_each_other_come_walk_speak_and_go()
    {
        Enter();
        using var friend = Join("13800000002", "Noa", out var noa);
        Until(() => IsThere(noa));
        // Asks the server from the friend's side, which shows that both are on the same map and
        // not merely that an avatar was drawn.
        var here = Finish(friend.AskAsync<GetMapInfoResp>(LumoMsgType.GetMapInfoReq, new GetMapInfoReq()));
        Assert.Equal(World.MapId, here.MapInfo.Id);

        // The friend walks, and says something.
        Walk(Avatar(_own)!.Node.Position + new Vector3(0.4f, 0, 2));
        var line = new ImSendMsgReq { Content = "Lovely here" };
        Assert.Equal("0", Finish(friend.AskAsync<ImSendMsgResp>(LumoMsgType.ImSendMsgReq, line)).Resp.Code);
        Until(() => SceneObject.First<CharacterSpeakSticker>().OrNull()?.CurrentValue == "Lovely here");

        // The user does the same, and the friend hears of it, also that the user still types after a while.
        const string Long = "Hello Noa! I have been waiting by the fountain and now I would like to ride up to the lake with you.";
        // The pause of 6 between the tap and the typing keeps the field open long enough for the
        // typing to be reported a second time, which the loop below expects.
        Play($"key w for 0.5\ntap LumoUserSpeakInputField\nwait 6\ntype {Long}\nkey enter");
        Assert.Equal((ulong)_own, Finish(friend.PushAsync<MovePushReq>(LumoMsgType.MovePushReq)).SenderId);
        for (var tells = 0; tells < 2; tells++)
        {
            var typing = friend.PushAsync<ImMsgInputStatusPushReq>(LumoMsgType.ImMsgInputStatusPushReq);
            Assert.Equal(ImMsgInputStatus.BeginInput, Finish(typing).Status);
        }

        string said;
        // The friend's own line comes back to the friend as well, so it is skipped until other
        // words arrive.
        do said = Finish(friend.PushAsync<ImMsgPushReq>(LumoMsgType.ImMsgPushReq)).Content;
        while (said == "Lovely here");
        Assert.Equal(Long, said);

        // Whoever stands right before the camera does not hide the user.
        var (own, camera) = (Avatar(_own)!.Node.Position, Camera.Main!.Node.Position);
        Assert.True(IsSeen());
        // A point at the user's height under the camera, one tenth of the way towards the user.
        // With the camera 5 away on the ground, the friend stands 0.5 before it and would fill the
        // picture.
        Walk(Vector3.Lerp(camera with { Y = own.Y }, own, 0.1f));
        Until(() => !IsSeen());
        Walk(own + Vector3.UnitX);
        Until(IsSeen);

        // Once the friend has left, both the avatar and the player's entry have to go.
        Finish(friend.ResultAsync(LumoMsgType.ExitWorldReq));
        Until(() => !Avatar(noa));
        Assert.Null(World.GetPlayer((ulong)noa));

        bool IsSeen() => Avatar(noa)!.InChildren<SkinRenderer>()!.Enabled;

        // Moves the friend through the server and waits until the avatar on the user's screen is
        // within 0.2 of the place, so that the checks after it see the friend there.
        void Walk(Vector3 place)
        {
            Finish(friend.ResultAsync(LumoMsgType.MoveReq, new MoveReq
            {
                MapId = World.MapId,
                Location = { place.X, place.Y, place.Z },
                Angle = { 0, 90, 0 },
                MoveStatus = MoveStatus.Moving,
            }));
            Until(() => Vector3.Distance(Avatar(noa)!.Node.Position, place) < 0.2f);
        }
    }

    [Fact]
    public void Who_goes_and_comes_back_before_they_are_seen_still_looks_like_themselves()
    {
        const ulong Noa = 200001;
        // Not the default outfit's name, so that a fall back to the default would be noticed at
        // the end.
        const string Figure = TestAvatars.Default + "_shaonv";
        var body = File.ReadAllText(Path.Combine(Repository.Root, $"content/avatar/outfits/{Figure}.json"));
        Enter();
        World.UpdatePlayer(new PlayerInfo { Id = Noa, Body = body }, PlayerUpdateType.add);
        // Waits only until the avatar exists, not until it has loaded, so that leaving and coming
        // back can fall into the loading.
        Until(() => Avatar((long)Noa) != null);
        World.UpdatePlayer(Noa, PlayerUpdateType.leave);
        World.UpdatePlayer(new PlayerInfo { Id = Noa, Body = body }, PlayerUpdateType.add);

        Until(() => IsThere((long)Noa));
        Assert.Equal(Figure, Avatar((long)Noa)!.assetController!.currentConfig!.referenceId);
    }

    [Fact]
    public void Nobody_dances_on_into_the_world_after_a_shoot()
    {
        // Kept from before the journey, so that the very avatar that was dancing is examined in
        // the world.
        var motions = Avatar(_own)!.animationController!;
        Assert.True(Finish(motions.SetAnimation("dance_step", silent: true)));
        Enter();
        Assert.Null(motions.CurrentAnimationAssetName);
        Assert.True(motions.IsDefaultAnimation);
    }

    [Fact]
    public void At_home_nothing_is_left_of_the_world_and_a_second_visit_is_like_the_first()
    {
        Enter();
        using var friend = Join("13800000002", "Noa", out var noa);
        Until(() => IsThere(noa));
        // Leaves and checks twice, and enters again only after the first round. The friend stays
        // on the map all the while, so the list of avatars at home shows that the program has let
        // go of them.
        for (var visit = 0; visit < 2; visit++)
        {
            // Spoken right before leaving, so that there is a bubble which has to be cleared away.
            CharacterBubbleManager.Instance.Speak(_own, "See you");
            Play("tap settingButton\ntap leaveWorldButton\nwait MainPanel");
            Reach(ScreenName.MainPanel);
            // The main panel alone does not prove that the room has been left, so this is waited
            // for by itself.
            Until(() => !RoomManager.Instance.InRoom);
            Assert.Equal([_own], CharacterManager.Instance.GetControllers().Select(avatar => avatar.UserId));
            Assert.Equal((0ul, 0), (World.MapId, World.Players.Count));
            Assert.Null(SceneObject.First<CharacterSpeakSticker>());
            Assert.False(LumoPhysics.Instance.UsePhysics);
            Assert.False(Avatar(_own)!.behaviorController!.IsWorldMode);
            Assert.Equal(Vector3.Zero, Avatar(_own)!.Node.Position);
            Assert.Equal(CameraDirector.CameraStatus.Main, CameraDirector.Instance.GetCameraStatus());
            if (visit == 0) Enter();
            if (visit == 0) Until(() => IsThere(noa));
        }
    }

    [Fact]
    public void Words_that_nobody_has_heard_come_back_also_after_another_visit()
    {
        Enter();
        // Sending fails only within this block. The first enter is pressed on an empty field; then
        // "Noa" is sent, refused, and has to come back into the field.
        using (Server.Switches.Add(new("IM_SEND_MSG_REQ", Outcome.Fail)))
        {
            Play("wait 1\nkey enter\ntype Noa\nkey enter\nwait 0.1");
            Until(() => Field.Text == "Noa");
        }

        // Sooner it would be a double click.
        Play("wait 1\ntap LumoUserSpeakInputField\ntype !\nkey back");
        // Leaves with the "!" typed but not sent. "Noa" came back from the failed sending, so
        // "Noa!" after the next visit shows that both the returned and the new text are kept.
        Play("tap settingButton\ntap leaveWorldButton\nwait MainPanel");
        Reach(ScreenName.MainPanel);
        Enter();
        Assert.Equal("Noa!", Field.Text);
    }

    /// <summary>Whoever uses this device next has another home than the map.</summary>
    [Fact]
    public void A_sign_in_elsewhere_leaves_nothing_of_the_world()
    {
        Enter();
        // Called directly, in place of a second device that signs in.
        LumoNetworkManager.Instance.OnOtherDeviceLogin();
        Play("wait PopupDialogMessageBox\ntap PopupDialogMessageBox/button1\nwait LoginStartPanel");
        Assert.Equal(0ul, World.MapId);
        // The quiet reconnecting has to be on again for whoever signs in next, while the physics
        // of the world are off.
        Assert.Equal((false, true), (LumoPhysics.Instance.UsePhysics, LumoNetworkManager.Instance.SilentlyReconnect));
        Assert.Equal(CameraDirector.CameraStatus.Produce, CameraDirector.Instance.defaultProduce);
    }

    [Fact]
    public void Who_cannot_enter_stays_at_home_and_can_try_again()
    {
        // Refuses a single request, so that the second attempt at the end can succeed.
        Server.Switches.Add(new("ENTER_MAP_REQ", Outcome.Fail) { Times = 1 });
        Play("tap worldButton");
        // The start has to be seen first. Waiting only for the end would succeed at once, before
        // the journey has begun.
        Until(() => World.isMapLoading);
        Until(() => !World.isMapLoading);
        Assert.Equal(ScreenName.MainPanel, Panels.GetCurrentPanelName());
        Assert.Equal(0ul, World.MapId);
        Enter();
    }

    /// <summary>
    /// The invitation is accepted while another journey is under way, once from home and once from
    /// map to map. The server then refuses it, so the user has to be in the world in the end, but
    /// not at the inviter's place.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_accepts_an_invitation_on_the_way_somewhere_follows_it_from_there(bool fromHome)
    {
        const ulong Harbour = 2;
        var accepted = 0;
        if (!fromHome) Enter();
        // Counts the requests and answers with a refusal. The wait below holds only at exactly
        // one, so accepting twice would not pass for once.
        Server.Switches.Map(LumoMsgType.AcceptInvitationReq, _ =>
        {
            accepted++;
            return new EnterMapResp { Resp = new() { Code = "1065", Desc = "Over" } };
        });
        Server.Switches.Push(_own, LumoMsgType.InvitationPushReq,
            new InvitationPushReq { InviterName = "Noa", MapId = (long)Harbour, CountdownDuration = 30 });
        Play("wait acceptButton\nwait 0.6");
        if (fromHome) Play("tap worldButton\ntap acceptButton");
        else
        {
            // Not awaited, so that the tap on the invitation comes while map 3 is still loading.
            World.LoadWorldMap(new() { SourceType = GetMapInfoSourceType.Normal, MapId = 3 }).Forget();
            Play("tap acceptButton");
        }

        Until(() => accepted == 1 && !World.isMapLoading);
        Assert.True(UserRoom.IsWorld);
        Assert.NotEqual(Harbour, World.MapId);
    }

    /// <summary>Else it shows how the stage is taken away, and leads on in the middle of the journey.</summary>
    [Theory]
    [InlineData("worldButton", "WorldMainPanel/videoButton", ScreenName.WorldMainPanel)]
    [InlineData("makePhotoButton", "ProduceSinglePanel/doProduceButton", ScreenName.ProducingPanel)]
    public void An_invitation_that_is_accepted_ends_a_film(string entrance, string shutter, string filming)
    {
        var accepted = false;
        Server.Switches.Map(LumoMsgType.AcceptInvitationReq, _ =>
        {
            accepted = true;
            return new EnterMapResp { Resp = new() { Code = "1065", Desc = "Over" } };
        });
        // The film has to be running before the invitation arrives; the button for pausing shows
        // that it is.
        Play($"tap {entrance}\nwait {shutter}\nwait 2\ntap {shutter}\nwait pauseButtonSingle\nwait 1");
        Server.Switches.Push(_own, LumoMsgType.InvitationPushReq,
            new InvitationPushReq { InviterName = "Noa", MapId = 1, CountdownDuration = 30 });
        Play("wait acceptButton\nwait 0.6\ntap acceptButton");
        // The film that was broken off has to be kept as one draft. As the server refuses the
        // invitation, the user then returns to the panel from which the film was started.
        Until(() => accepted && !World.isMapLoading && DraftDataManager.Instance.DraftDict.Count == 1);
        Play("wait 1");
        Assert.Equal(filming, Panels.GetCurrentPanelName());
    }

    /// <summary>
    /// Takes four pictures in a row. Publishing the first and going back from the second leave no
    /// draft; leaving the third with a caption keeps one with its words. The fourth shows that the
    /// way to the publishing panel is still open after that.
    /// </summary>
    [Fact]
    public void Pictures_lead_back_to_the_map_and_their_captions_are_not_lost()
    {
        const string Photo = "tap photoButton\nwait ProducePublishPanel\n";
        Enter();
        Play(Photo + "tap publishButton\nwait WorldMainPanel\nwait gone ProducePublishPanel");
        Play(Photo + "key back\nwait WorldMainPanel\nwait gone ProducePublishPanel");
        Assert.Empty(DraftDataManager.Instance.DraftDict);
        Play(Photo + "tap messageInput\ntype Above the sea\ntap exitButton\nwait WorldMainPanel\nwait gone ProducePublishPanel");
        Assert.Equal("Above the sea", DraftDataManager.Instance.DraftDict.Values.Single().content);
        Play(Photo);
    }

    /// <summary>
    /// The map closes while the user does nothing, films, or has a picture open for publishing; the
    /// way home has to work from each of these.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("tap videoButton\nwait pauseButtonSingle")]
    [InlineData("tap photoButton\nwait ProducePublishPanel")]
    public void Who_is_on_a_map_that_closes_is_taken_home(string doing)
    {
        Enter();
        if (doing != "") Play(doing);
        Server.Switches.Do("map-offline");
        Play("wait MainPanel");
        Reach(ScreenName.MainPanel);
        Until(() => !RoomManager.Instance.InRoom);
    }

    /// <summary>
    /// Measures the speeds of the user and of a friend frame by frame. The user walks by key,
    /// whereas the friend follows poses that come only every sixth frame and have to be smoothed in
    /// between.
    /// </summary>
    [Fact]
    public void Nobody_jerks_while_walking()
    {
        const int PoseFrames = 6;
        // Jerk is the largest change of speed from one frame to the next. To go from rest to 4
        // thus takes at least four frames, and a jump from 0 to 4 fails.
        const float Speed = 4, Jerk = 1;
        Enter();
        using var friend = Join("13800000002", "Noa", out var noa);
        Until(() => IsThere(noa));
        var (own, other, camera) = (Avatar(_own)!.Node, Avatar(noa)!, Camera.Main!.Node);
        var (start, places, speeds) = (other.Node.Position, Places(), (Own: 0f, Other: 0f));
        var view = Vector3.Distance(places.Own, camera.Position);
        Input.Hold(Key.W, true);
        for (var frame = 0; frame < 60; frame++)
        {
            if (frame % PoseFrames == 0)
            {
                // Handed straight to the friend's controller and not through the server, so that
                // the poses come at exact frames. There are ten, at frames 0, 6 and so on to 54,
                // each 0.4 further on, as 6 / 60 * 4 is 0.4.
                other.movementController!.ControlNetworkCharacter(new()
                {
                    Position = start + Vector3.UnitX * (frame / 60f * Speed),
                    MoveStatus = MoveStatus.Moving,
                });
            }

            Frames();
            var now = Places();
            var next = (Own: SpeedFrom(places.Own, now.Own), Other: SpeedFrom(places.Other, now.Other));
            Assert.InRange(next.Own - speeds.Own, -Jerk, Jerk);
            Assert.InRange(next.Other - speeds.Other, -Jerk, Jerk);
            // The camera has to follow at its first distance, or the user would seem to jerk even
            // at an even speed.
            Assert.Equal(view, Vector3.Distance(now.Own, camera.Position), 0.01f);
            (places, speeds) = (now, next);
        }

        Input.Hold(Key.W, false);
        // Without this, a user who did not move at all would pass as smooth.
        Assert.Equal(Speed, speeds.Own, 0.1f);

        (Vector3 Own, Vector3 Other) Places() => (own.Position, other.Node.Position);

        // Turns the way of one frame into a speed at 60 frames a second: 0.05 in a frame is 3.
        static float SpeedFrom(Vector3 before, Vector3 now) => 60 * Vector3.Distance(before, now);
    }

    [Fact]
    public void A_tap_on_the_world_brings_the_controls_back()
    {
        Enter();
        var panel = SceneObject.First<WorldMainPanel>()!;
        // Hides the controls directly, so that the tap in the middle of the screen is what has to
        // bring them back.
        panel.HideCommonUI();
        Play("wait gone settingButton\ntap 540 1200\ntap settingButton\nwait leaveWorldButton");
    }

    [Fact]
    public void A_button_that_ends_its_own_selection_does_not_hand_the_tap_on_to_who_stands_behind_it()
    {
        Enter();
        using var friend = Join("13800000002", "Noa", out var noa);
        Until(() => IsThere(noa));
        var driver = new ScriptDriver { Patience = 120 };
        WorldVerbs.AddTo(driver);
        driver.Run("person Noa\nwait WorldInteractMotionPopPanel");
        // The same object is read again at the end, so a tap that was handed on would show up in
        // it.
        var selection = ClickGetPersonData.Instance.characterSimpleDataAndEvent;
        Assert.Equal(noa, selection.userDataSingleInstanced?.id);
        Play("key back\nwait gone WorldInteractMotionPopPanel\nwait 0.5");

        var isPressed = false;
        // Stretched over the whole panel by its anchors, the button lies over the friend wherever
        // they stand on the screen.
        var button = new SceneObject("button", SceneObject.First<WorldMainPanel>()!.Node).Add<Button>();
        button.Object.Add<Image>();
        (button.Rect.AnchorMin, button.Rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        // Ends the selection within its own click. Whoever asks only afterwards whether something
        // was selected could take the tap for one on the world.
        button.Clicked.Add(() =>
        {
            isPressed = true;
            Ui.Select(null);
        });
        Play("wait 0.1");
        // Aims one unit above the friend's feet, so that the tap would hit the friend if the
        // button were not there.
        Input.Tap(Camera.Main!.ToScreen(Avatar(noa)!.Node.Position + Vector3.UnitY).AsVector2());
        Until(() => isPressed);
        // Leaves time for a tap handed on late to select the friend.
        Play("wait 0.5");
        Assert.Null(selection.userDataSingleInstanced);
    }

    [Fact]
    public void Above_the_sheet_of_motions_one_finger_steers_until_it_lifts()
    {
        // The first two places lie at the same height, one for each finger; a touch that begins at
        // the third must not steer.
        Vector2 resting = new(300, 1100), other = new(800, 1100), high = new(300, 1700);
        Enter();
        Play("wait 1\ntap behaviorButton\nwait cell1\nwait 1");
        // The stick in use before, to tell it from the one that steers above the sheet.
        var (main, walk) = (JoyStick.CurrentJoyStick, Avatar(_own)!.movementController!);
        Hold(high);
        Assert.False(walk.IsControlling);
        Input.Feed(TouchPhase.Ended, high);
        Advance(0.5);

        Hold(resting);
        Assert.True(walk.IsControlling && JoyStick.CurrentJoyStick != main);
        // A second finger, with the number 1, comes and goes while the first one rests. Its
        // lifting must not end the steering that belongs to the first.
        Input.Feed(TouchPhase.Began, other, 1);
        Advance(0.2);
        Input.Feed(TouchPhase.Ended, other, 1);
        Advance(0.2);
        Assert.True(walk.IsControlling);
        Input.Feed(TouchPhase.Ended, resting);
        Advance(0.5);
        Assert.False(walk.IsControlling);
        // With the first finger lifted, the ordinary stick has to be in charge again.
        Assert.Equal(main, JoyStick.CurrentJoyStick);

        // Puts a finger down, lets it rest and then draws it 80 further, without lifting it. The
        // caller has to send the end of the touch.
        static void Hold(Vector2 place)
        {
            Input.Feed(TouchPhase.Began, place);
            Advance(0.6);
            Input.Feed(TouchPhase.Moved, place + new Vector2(0, 80));
            Advance(0.3);
        }
    }

    [Fact]
    public void The_second_half_of_a_double_click_does_not_close_what_the_first_has_opened()
    {
        Enter();
        Play("wait settingButton\ntap settingButton");
        // Follows at the same spot without a wait, as the second half of a double click does. It
        // must not reach what the first tap has just opened.
        Input.Tap(Input.PointerPosition);
        Play("wait 0.5\nwait leaveWorldButton");
        var gear = SceneObject.First<WorldMainPanel>()!.settingButton.Get<Animator>()!;
        // The gear's animation has to agree with the sheet: one state while it is open, the
        // reverse one after it has been closed by the mask.
        Assert.True(gear.IsIn("Base Layer.RetureSetting_Animation"));
        Play("tap panelMask\nwait gone leaveWorldButton");
        Assert.True(gear.IsIn("Base Layer.ReverseRetureSetting_Animation"));
    }

    [Fact]
    public void A_portal_stops_the_avatar_before_its_light_and_the_back_key_closes_its_sheet_first()
    {
        Enter();
        using var noa = Join("13800000002", "Noa", out var id);
        Until(() => IsThere(id));
        // The portal's node gives the place and direction by which Ahead measures.
        var portal = SceneObject.Find("to_harbour")!.Node;
        var faces = portal.Get<PortalElementComponent>()!;
        Until(() => faces.MapImageFront.SharedMaterials[0].GetTexture("_base_texture") != null);
        var driver = new ScriptDriver { Patience = 120 };
        WorldVerbs.AddTo(driver);
        driver.Run("walk to_harbour\nwait WorldElementPortalPopup");
        // Keeps pressing forward with the sheet open; the avatar has to stay more than 0.5 before
        // the portal all the same.
        Play("wait 0.3\nkey w for 1");
        Assert.True(Ahead() > 0.5f);

        // Who comes back from another screen has not walked into it again.
        Play("key back\nwait gone WorldElementPortalPopup\ntap WorldMainPanel/photoButton\nwait ProducePublishPanel");
        Play("key back\nwait WorldMainPanel\ntap settingButton\nwait leaveWorldButton\ntap panelMask\nwait gone panelMask");
        // Steps back first, so that the next walk to the portal counts as a new arrival and opens
        // the sheet again.
        Play("key s for 1");
        driver.Run("walk to_harbour\nwait WorldElementPortalPopup");
        var before = Ahead();
        // Opens the panel of a person over the portal's sheet. One press of the back key then has
        // to close the sheet and leave the panel standing.
        ClickGetPersonData.Instance.PanelAnimation(Avatar(id)!);
        Play("wait WorldInteractMotionPopPanel\nkey back\nwait gone WorldElementPortalPopup\nwait WorldInteractMotionPopPanel");
        // With the sheet closed the avatar is no longer held back, so walking has to bring it
        // closer than before.
        Play("key w for 0.5");
        Assert.True(Ahead() < before);

        // Distance from the portal along the direction it faces, whatever the offset to the side:
        // 2 before it gives 2, and a point behind it gives a negative number.
        float Ahead() => Vector3.Dot(Avatar(_own)!.Node.Position - portal.Position, portal.Forward);
    }

    [Fact]
    public void A_request_for_friendship_ends_with_the_link_and_is_not_taken_back_by_who_walks_off_from_the_handshake()
    {
        Enter();
        using var friend = Join("13800000002", "Noa", out var noa);
        Until(() => IsThere(noa));
        ClickGetPersonData.Instance.PanelAnimation(Avatar(noa)!);
        Play("wait WorldInteractMotionPopPanel\ntap add_friend");
        // The friend reports being ready, which pairs the two. The break that follows has to end
        // this first request, so the second one starts from the beginning.
        Report(friend, ActionStatus.BeginPrepare, ActionStatus.EndPrepare);
        Until(() => Avatar(_own)!.interactionController!.IsPaired);
        // Breaks the user's own link, as the switch is given the user's id.
        Server.Switches.Do("drop-socket", $"{_own}");
        Play("wait add_friend\nwait 3\ntap add_friend");
        Report(friend, ActionStatus.BeginPrepare, ActionStatus.EndPrepare);
        Report(friend, ActionStatus.BeginWaitAccept, ActionStatus.AgreeAccept);
        Until(() => Avatar(_own)!.interactionController!.ActsWithOther);
        // Walks off while the handshake is still going on. The friendship was agreed before that,
        // so it has to come about and no message of a cancelled request may show.
        Play("wait 0.5\nkey w for 0.3");
        Until(() => UserDataManager.Instance.GetData(noa)?.friendStatus == FriendStatus.Enable);
        Assert.NotEqual(LumoAddFriendMessage.AddFriendCancel, SceneObject.First<Messagebox>().OrNull()?.messageText.Text);
    }

    [Theory]
    [InlineData(HighFive, true)]
    [InlineData(AddFriend, false)]
    public void Who_asks_for_what_the_other_offers_comes_over_for_it(ulong motion, bool onStairs)
    {
        Enter();
        using var friend = Join("13800000002", "Noa", out var noa);
        Until(() => IsThere(noa));
        // Puts the friend 0.34 up on the stairs and waits for the avatar to be above 0.3, so that
        // the user has to come to another height.
        if (onStairs)
        {
            var step = new MoveReq { MapId = World.MapId, Location = { 0.7f, 0.34f, -13.8f }, Angle = { 0, 0, 0 } };
            Finish(friend.ResultAsync(LumoMsgType.MoveReq, step));
            Until(() => Avatar(noa)!.Node.Position.Y > 0.3f);
        }

        // The friend offers first, aiming at the user. When the user then asks for the same
        // motion, the two have to be brought together and not end up with two separate requests.
        var offer = new ClickActionReq { ActionId = motion, DestId = (ulong)_own };
        Assert.Equal("0", Finish(friend.AskAsync<ClickActionResp>(LumoMsgType.ClickActionReq, offer)).Resp.Code);
        // Once for the friend's own offer here, and once more below after the user has asked.
        Report(friend, ActionStatus.BeginPrepare, ActionStatus.EndPrepare);
        Until(() => Avatar(noa)!.interactionController!.IsPaired);
        ClickGetPersonData.Instance.PanelAnimation(Avatar(noa)!);
        Play("wait WorldInteractMotionPopPanel\nwait 1");
        // Friendship is asked for by the button in the panel, the other motion straight through
        // the network.
        if (motion == AddFriend) Play("tap add_friend");
        else Finish(LumoNetworkManager.Instance.ClickUseAction(motion, (ulong)noa, 0, isLoop: false));
        Report(friend, ActionStatus.BeginPrepare, ActionStatus.EndPrepare);
        Until(() => Avatar(_own)!.interactionController!.ActsWithOther);
        Assert.NotEqual(LumoAddFriendMessage.AddFriendCancel, SceneObject.First<Messagebox>().OrNull()?.messageText.Text);

        // Once the view has come to rest, both can be seen between the name and the list, from their crowns to their hips.
        Play("wait 1.5");
        Picture($"world-pair-{motion}");
        var list = SceneObject.First<InteractPopPanel>()!;
        // The free strip of the screen, in the panel's units: above the list of motions and below
        // the name. With a height of 2000, a list of 700 and a name of 200, it runs from 700 to
        // 1800.
        var (lowest, height) = (list.motionPanel.Rect.Area.Height, list.Rect.Area.Height);
        var highest = height - list.target_Panel.Area.Height;
        foreach (var assets in new[] { _own, noa }.Select(person => Avatar(person)!.assetController!))
        {
            // The avatar's place is at its feet, so its height is added to find the crown.
            var crown = assets.Node.Position + assets.characterBodyInfo.Height * Vector3.UnitY;
            Assert.InRange(HeightOf(assets.bodyBoneMap["Joint_Hips"].Position), lowest, highest);
            Assert.InRange(HeightOf(crown), lowest, highest);
        }

        // The viewport gives a share of the screen's height; multiplied by the panel's height it
        // can be compared with the strip, so 0.5 of 2000 is 1000.
        float HeightOf(Vector3 place) => height * Camera.Main!.ToViewport(place).Y;
    }

    [Fact]
    public void Who_taps_a_seat_while_a_walking_key_is_still_down_goes_there()
    {
        Enter();
        var bench = SceneObject.Find("bench_left")!.InChildren<MapElementComponent>()!;
        // The key goes down before the seat is chosen and up only after it. Neither the held key
        // nor its release may call off the way to the seat.
        Input.Hold(Key.S, true);
        Play("wait 0.5");
        bench.GetSeat(1)!.DidClickWayPointCallBack();
        Play("wait 0.3");
        Input.Hold(Key.S, false);
        Until(() => World.GetPlayer((ulong)_own)!.SitsOn(bench.Id));
    }

    /// <summary>
    /// The user asks for a seat, and then for a portal, but has walked on before the answer comes.
    /// The late answer must neither seat the user nor open the sheet.
    /// </summary>
    [Fact]
    public void Who_walks_on_before_a_seat_or_a_portal_has_answered_is_left_alone()
    {
        Enter();
        var bench = SceneObject.Find("bench_sea")!.InChildren<MapElementComponent>()!;
        Late(bench.GetSeat(1)!.DidClickWayPointCallBack, () => Play("key w for 1"));

        Play("wait 2");
        Assert.True(Vector3.Distance(Avatar(_own)!.Node.Position, bench.GetSeat(1)!.targetPoint!.Position) > 0.6f);
        Assert.Null(Avatar(_own)!.interactionController!.receiverController.OrNull());
        // The seat has to be given back as well, or it would stay taken by somebody who is not
        // there.
        Until(() => World.GetElementData(bench.Id)!.elementInfo.SeatInfo.Count == 0);

        var portal = SceneObject.Find("to_harbour")!.Node;
        // Steps onto the portal and 5 before it again while the question is open. Afterwards the
        // portal still has to work, which the second step onto it shows.
        Late(() => Put(portal.Position), () => Put(portal.Position + 5 * portal.Forward));

        Play("wait 1");
        Assert.False(UIDialogManager.Instance.IsPortalOpen);
        Put(portal.Position);
        Play("wait WorldElementPortalPopup");

        void Put(Vector3 place)
        {
            Avatar(_own)!.movementController!.SetPosition(place, true);
            Play("wait 0.2");
        }
    }

    [Fact]
    public void Who_boards_at_the_same_time_as_a_friend_gets_in_after_them()
    {
        Enter();
        using var friend = Join("13800000002", "Noa", out var noa);
        Until(() => IsThere(noa));
        var cabin = SceneObject.Find("cable")!.InChildren<MapElementComponent>()!;
        // The user asks first, but the answer is held until the friend has boarded at the same
        // seat number. The user still has to get in at that seat.
        Late(cabin.GetSeat(1)!.DidClickWayPointCallBack, () =>
        {
            var use = new ElementInteractReq { MapId = World.MapId, ElementId = cabin.Id, SeatId = 1, Status = UserElementStatus.Use };
            Assert.Equal("0", Finish(friend.ResultAsync(LumoMsgType.ElementInteractReq, use)).Code);
            Play("wait 1");
        });
        Until(() => Avatar(_own)!.interactionController!.receiverController == cabin.GetSeat(1));
    }

    [Fact]
    public void Nobody_waits_for_an_answer_of_who_has_gone_offline()
    {
        Enter();
        using (var friend = Join("13800000002", "Noa", out var noa))
        {
            // Without the friendship the friend would have no cell in the list to be invited from.
            Server.Backend.Db.Write(sql => Server.Backend.Friendships.Begin(sql, noa, _own));
            Finish(friend.ResultAsync(LumoMsgType.ExitWorldReq));
            Until(() => !Avatar(noa));
            // Invites while the friend is out of the world but still connected. The end of the
            // block then cuts that connection, after which the progress has to vanish without an
            // answer.
            Play("tap settingButton\ntap inviteFriends\ntap FriendsCell/inviteButton\nwait FriendsCell/progress");
        }

        Play("wait gone FriendsCell/progress");
    }

    [Theory]
    [InlineData("bench_sea")]
    [InlineData("talk")]
    public void Who_comes_second_to_a_seat_does_not_stand_in_the_first(string key)
    {
        Enter();
        using var friend = Join("13800000002", "Noa", out var noa);
        Until(() => IsThere(noa));
        var thing = SceneObject.Find(key)!.InChildren<MapElementComponent>()!;
        var seat = thing.GetSeat(1)!;
        var place = seat.targetPoint!.Position;
        seat.DidClickWayPointCallBack();
        // Lets the user come almost to the seat before the friend takes it, so that both are at
        // the same spot when the place is lost.
        Until(() => Vector3.Distance(Avatar(_own)!.Node.Position, place) < 0.5f);
        // The friend is moved to the seat before using it, so that they are really standing where
        // the user is heading.
        Finish(friend.ResultAsync(LumoMsgType.MoveReq, new MoveReq
        {
            MapId = World.MapId, Location = { place.X, place.Y, place.Z }, Angle = { 0, 0, 0 }, MoveStatus = MoveStatus.Standing,
        }));
        var use = new ElementInteractReq { MapId = World.MapId, ElementId = thing.Id, SeatId = 1, Status = UserElementStatus.Use };
        Assert.Equal("0", Finish(friend.ResultAsync(LumoMsgType.ElementInteractReq, use)).Code);
        // The way is over once no target is left; only then does it make sense to ask that the
        // user has no seat and has stepped more than 0.6 away.
        Until(() => World.GetPlayer((ulong)_own) is { pathfindTarget: null });
        Play("wait 1.5");
        Assert.Null(World.GetPlayer((ulong)_own)!.ElementAndSeat);
        Until(() => Vector3.Distance(Avatar(_own)!.Node.Position, Avatar(noa)!.Node.Position) > 0.6f);
    }

    /// <summary>What happens between a question about a thing and its answer.</summary>
    void Late(Action ask, Action meanwhile)
    {
        var isAsked = false;
        Server.Switches.Heard += (_, message) => isAsked |= message.MsgType == LumoMsgType.ElementInteractReq;
        // Holds a single request, the user's. If the friend uses the same thing in the meantime,
        // that second request is answered normally. The rule stands until this method returns, so
        // all of meanwhile runs before it is lifted.
        using var held = Server.Switches.Add(new("ELEMENT_INTERACT_REQ", Outcome.Hold) { Times = 1 });
        ask();
        // The question has to have reached the server first, or the user would move on before
        // having asked.
        Until(() => isAsked);
        meanwhile();
    }

    /// <summary>
    /// Passes over the friend's pushes until one has the awaited status, then answers that event
    /// with the given one. Pushes passed over are gone, so calls have to come in the order in which
    /// the statuses arrive.
    /// </summary>
    void Report(ScriptedClient person, ActionStatus when, ActionStatus what)
    {
        ActionStatusPushReq push;
        do push = Finish(person.PushAsync<ActionStatusPushReq>(LumoMsgType.ActionStatusPushReq));
        while (push.Status != when);
        var answer = new ActionStatusPushResp { EventId = push.EventId, Status = what, Result = ActionResultEnum.On };
        Finish(person.ResultAsync(LumoMsgType.ActionStatusPushResp, answer));
    }

    static LumoCharaCon? Avatar(long userId) => CharacterManager.Instance.GetController(userId).OrNull();

    /// <summary>
    /// Asks for more than an avatar that exists: it must have finished loading too.
    /// </summary>
    static bool IsThere(long userId) => Avatar(userId) is var avatar && avatar && !avatar.IsLoading;

    void Enter()
    {
        Play("tap worldButton\nwait WorldMainPanel");
        Reach(ScreenName.WorldMainPanel);
    }

    /// <summary>Somebody else comes to the square.</summary>
    ScriptedClient Join(string phone, string name, out long id)
    {
        // Signs the friend in with an outfit from the repository, connects and enters the map the
        // user is on, so the user has to be in the world already: at home MapId is 0. The caller
        // disposes of the client, which ends the friend's connection.
        var avatar = Path.Combine(Repository.Root, "content/avatar/outfits/cf_toon_default_character_config.json");
        (id, var token) = Server.Switches.SignIn(phone, name, File.ReadAllText(avatar));
        var client = Finish(ScriptedClient.JoinAsync(Server.Endpoints.World, token));
        var entered = Finish(client.AskAsync<EnterMapResp>(LumoMsgType.EnterMapReq, new EnterMapReq { MapId = World.MapId }));
        Assert.Equal("0", entered.Resp.Code);
        return client;
    }
}
