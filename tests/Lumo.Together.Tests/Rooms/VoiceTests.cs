using Google.Protobuf;
using Lumo.App;
using Lumo.App.Net;
using Lumo.App.Net.Multiplayer;
using Lumo.Character;
using Lumo.Protocol.Rooms;
using Clock = Lumo.Engine.Clock;

namespace Lumo.Client.Tests;

/// <summary>The user speaks with Nilo, who has another program.</summary>
public class VoiceTests : AccountTest
{
    const float OwnTone = 300, NilosTone = 900;
    const int Rate = 48000;

    readonly MadeUpMicrophone _microphone;
    readonly Lazy<RoomPeer> _nilo, _nilosVoice;
    readonly List<float> _heard = [];
    long _niloId;

    public VoiceTests()
    {
        _microphone = new MadeUpMicrophone(Options) { Sound = sample => MadeUpMicrophone.Tone(sample, OwnTone) }.PlugIn();
        _nilo = new(() => new RoomPeer(Server.Endpoints.Rooms));
        _nilosVoice = new(() => new RoomPeer(Server.Endpoints.Rooms));
        new SoundTap(new SceneObject("Ears").Add<SoundListener>(), null).Start((samples, _) =>
        {
            for (var i = 0; i < samples.Length; i += SoundListener.OutputChannels) _heard.Add(samples[i]);
        });
    }

    static RoomClient Service => LumoNetworkManager.Instance.RoomService;

    static ProduceStatusController Status => ProduceStatusController.Instance;

    static LumoNetworkVoiceController Voices => LumoNetworkVoiceController.Instance;

    public override void Dispose()
    {
        foreach (var peer in new[] { _nilo, _nilosVoice }.Where(peer => peer.IsValueCreated)) peer.Value.Dispose();
        base.Dispose();
    }

    [Fact]
    public void The_microphone_is_open_only_while_its_switch_is_on_and_somebody_can_hear()
    {
        Status.UseMicrophone = true;
        EnterRoom();
        Frames(30);
        Assert.Equal(0, _microphone.Open);

        NiloComes();
        Until(() => _microphone.Open == 1);
        Assert.True(LoudestHeardByNilo(OwnTone) > 0.2f);

        // Each way to silence, and back.
        (Action Off, Action On)[] ways =
        [
            (() => Status.UseMicrophone = false, () => Status.UseMicrophone = true),
            (Voices.StopMatch, Voices.StartRecording),
        ];
        foreach (var (off, on) in ways)
        {
            off();
            var heard = _microphone.Heard;
            Frames(30);
            Assert.Equal((0, heard), (_microphone.Open, _microphone.Heard));
            on();
            Until(() => _microphone.Open == 1);
        }

        var leaving = LumoNetworkManager.Instance.QuitRoom();
        Assert.Equal((0, true), (_microphone.Open, Service.IsInRoom));
        Finish(leaving);
        Voices.StartRecording();
        Frames(30);
        Assert.Equal(0, _microphone.Open);
    }

    [Fact]
    public void Others_are_heard_under_their_own_name_until_they_or_the_user_go()
    {
        EnterRoom();
        NiloComes();
        Until(() => SceneObject.First<RemoteVoice>() != null);

        // What cannot be read is skipped, and what says it is somebody else's is still Nilo's.
        _nilosVoice.Value.Send(new() { Sound = ByteString.CopyFrom(255, 254, 3, 4, 5) });
        _nilosVoice.Value.Send(new() { Sound = ByteString.Empty });
        NiloSpeaksUntil(() => LevelOf(NilosTone) > 0.2f);
        Assert.True(CharacterBubbleManager.Instance.IsSpeaking(_niloId));
        Assert.False(CharacterBubbleManager.Instance.IsSpeaking(Data.userInfo!.id));

        Until(() => LevelOf(NilosTone) == 0 && !CharacterBubbleManager.Instance.IsSpeaking(_niloId));
        NiloSpeaksUntil(() => LevelOf(NilosTone) > 0.2f);
        var leaving = LumoNetworkManager.Instance.QuitRoom();
        Frames();
        Assert.True(SceneObject.First<RemoteVoice>() == null);
        Finish(leaving);
    }

    /// <summary>Who has ended their own film sooner may talk already.</summary>
    [Fact]
    public void Nobody_else_is_heard_in_the_film_of_the_user()
    {
        EnterRoom();
        NiloComes();
        Until(() => SceneObject.First<RemoteVoice>() != null);
        VideoRecorder.Instance.StartRecording([new SceneObject("Lens").Add<Camera>()], false, false, null, -1);
        var end = Clock.Now + 1;
        NiloSpeaksUntil(() => Clock.Now > end);
        Assert.Equal(0, LevelOf(NilosTone));
        Finish(VideoRecorder.Instance.StopRecording());
        NiloSpeaksUntil(() => LevelOf(NilosTone) > 0.2f);
    }

    [Fact]
    public void A_missing_or_lost_microphone_is_told_and_the_others_stay_audible()
    {
        EnterRoom();
        NiloComes();
        Until(() => SceneObject.First<RemoteVoice>() != null);
        _microphone.PullOut();
        var panel = Show("UIPanels/MatchChooseLocalPanel").InChildren<ProduceMicrophoneButton>()!;
        Frames(2);
        Toggle();
        Play("wait text \"No microphone found. Plug one in and try again\"");
        Assert.False(Status.UseMicrophone || panel.IsOn);

        _microphone.PlugIn();
        Toggle();
        Until(() => _microphone.Open == 1 && panel.IsOn);
        _microphone.PullOut();
        Play("wait text \"No microphone, so your voice is off\"");
        Assert.False(Status.UseMicrophone || panel.IsOn);
        Assert.Equal(0, _microphone.Open);
        NiloSpeaksUntil(() => LevelOf(NilosTone) > 0.2f);

        void Toggle()
        {
            panel.ToggleMicrophone();
            Advance(0.5);
        }
    }

    /// <summary>From one microphone to another program's mix, without the way between them.</summary>
    [Fact]
    public void A_voice_takes_no_longer_than_half_the_time_that_it_may()
    {
        var spoken = -1;
        _microphone.Sound = sample =>
        {
            if (sample == Rate / 2) spoken = _heard.Count;
            return sample < Rate / 2 ? 0 : MadeUpMicrophone.Tone(sample, OwnTone);
        };
        var ears = new SceneObject("Ears").Add<RemoteVoice>();
        var recorder = new VoiceRecorder(ears.Hear);
        Assert.True(recorder.Start());
        Advance(1);
        recorder.Stop();
        var delay = (_heard.FindIndex(sample => Math.Abs(sample) > 0.1f) - spoken) / (double)Rate;
        Assert.InRange(delay, 0.02, 0.07);
    }

    void EnterRoom()
    {
        SignIn();
        Finish(ServerAddress.Init(ServerType.CN, Lumo.App.App.AppMode.Development));
        Assert.True(Finish(LumoNetworkManager.Instance.ConnectToLumoServer()));
        Service.Create("talk", RoomClient.OptionsFor(4, hidden: false, new Dictionary<string, object>()));
        Until(() => Service.IsInRoom);
    }

    void NiloComes()
    {
        AllowLogged("LoadPlayer Failed");
        (_niloId, var token) = Server.Switches.SignIn("13800000002", "Nilo", DefaultAvatar);
        foreach (var (peer, line) in new[] { (_nilo.Value, Line.Rooms), (_nilosVoice.Value, Line.Voice) })
        {
            Finish(peer.GreetAsync(Server, _niloId, token, line));
            var entry = new Enter { How = How.JoinOrCreate, Name = "talk", Options = new() { Limit = 4 } };
            Assert.Equal(0, Finish(peer.AskAsync(new() { Enter = entry }))!.Code);
        }
    }

    ByteString[] NiloHears() => [.. Finish(_nilosVoice.Value.HearAsync()).Where(told => told.Sound != null).Select(told => told.Sound.Data)];

    float LoudestHeardByNilo(float frequency)
    {
        var (decoder, samples, all) = (VoiceFormat.Decoder(), new float[VoiceFormat.LongestPacket], new List<float>());
        Until(() =>
        {
            foreach (var packet in NiloHears()) all.AddRange(samples.AsSpan(0, decoder.Read(packet.Span, samples)));

            return all.Count > Rate;
        });
        return Spectrum.LevelOf([.. all[^(Rate / 2)..]], frequency);
    }

    void NiloSpeaksUntil(Func<bool> heard)
    {
        var (encoder, packet, samples, sent) = (VoiceFormat.Encoder(), new byte[VoiceFormat.MostBytes], new float[VoiceFormat.Packet], 0L);
        var next = Clock.Now;
        Until(() =>
        {
            for (; next <= Clock.Now; next += (double)VoiceFormat.Packet / Rate)
            {
                for (var i = 0; i < samples.Length; i++) samples[i] = MadeUpMicrophone.Tone(sent++, NilosTone);
                var bytes = encoder.Encode(samples, samples.Length, packet, packet.Length);
                _nilosVoice.Value.Send(new() { Sound = ByteString.CopyFrom(packet, 0, bytes) });
            }

            return heard();
        });
    }

    /// <summary>Of what has just been heard.</summary>
    float LevelOf(float frequency) => _heard.Count < Rate / 10 ? 0 : Spectrum.LevelOf([.. _heard[^(Rate / 10)..]], frequency);
}
