using System.Collections.Concurrent;
using Lumo.App.Data;
using Lumo.App.Net.Multiplayer;
using Lumo.Character;
using Line = Lumo.Protocol.Rooms.Line;
using Options = Lumo.Protocol.Rooms.Options;

namespace Lumo;

/// <summary>
/// Lets the people in a room of several players hear each other. The microphone is open only while its switch is on and
/// somebody can hear the user. Whatever fails here, the room goes on without voices.
/// </summary>
public class LumoNetworkVoiceController : SingletonMono<LumoNetworkVoiceController>
{
    const int MostPeople = 16;
    const float LeaveSeconds = 0.5f, RetrySeconds = 5;

    readonly RoomClient _voiceConnection = new(Line.Voice);
    readonly Options _enterRoomParams =
        RoomClient.OptionsFor(MostPeople, hidden: true, new Dictionary<string, object>());

    /// <summary>By their numbers in the room for voices. The connection hands them what they say.</summary>
    readonly ConcurrentDictionary<int, RemoteVoice> _speakers = [];

    readonly VoiceRecorder _recorder;
    RoomPlace? _room;
    double _nextTry;
    bool _transmits;

    public LumoNetworkVoiceController() => _recorder = new(_voiceConnection.Speak);

    static ProduceStatusController Status => ProduceStatusController.Instance;

    /// <summary>Only in a room, with the switch on, and not during a take.</summary>
    public void StartRecording() => _transmits = _room != null && _voiceConnection.IsInRoom && Status.UseMicrophone
        && !VideoRecorder.Instance.recording;

    public void StopRecording()
    {
        _transmits = false;
        Listen(false);
    }

    /// <summary>A film begins: it gets the user's voice, and those of the others stay out of it.</summary>
    public void StopMatch() => StopRecording();

    /// <summary>Before the user leaves the room: nobody is heard any more.</summary>
    public async Task LeftVoiceRoom()
    {
        _room = null;
        if (!_voiceConnection.Leave()) return;
        FallSilent();
        await Wait.Seconds(LeaveSeconds);
    }

    /// <summary>The voices go where the user is; none: home.</summary>
    internal void Follow(RoomPlace? room)
    {
        (_room, _nextTry) = (room, 0);
        if (room == null)
        {
            FallSilent();
            _voiceConnection.Disconnect();
        }
        else if (_voiceConnection.IsReady)
        {
            Enter();
        }
    }

    protected override void OnCreated()
    {
        _voiceConnection.Ready += Enter;
        _voiceConnection.EnterFailed += (_, _) => _voiceConnection.Disconnect();
        _voiceConnection.RoomEntered += OnJoinedVoiceRoom;
        _voiceConnection.RoomLeft += FallSilent;
        _voiceConnection.MemberEntered += AddSpeaker;
        _voiceConnection.MemberLeft += member => RemoveSpeaker(member.Number);
        _voiceConnection.Spoken += (number, sound) => _speakers.GetValueOrDefault(number).OrNull()?.Hear(sound.Span);
        Status.onMicrophoneChange += OnMicrophoneChange;
    }

    protected override void OnFrame()
    {
        _voiceConnection.Pump();
        if (_room != null && _voiceConnection.State == RoomState.Offline && Clock.Real >= _nextTry
            && DataManager.Instance.userInfo != null)
        {
            _nextTry = Clock.Real + RetrySeconds;
            _voiceConnection.Connect(LumoNetworkManager.SettingsForRooms());
        }

        Listen(_transmits && !_speakers.IsEmpty);
        if (_recorder.Recording) ShowOwnVoice(_recorder.Sign.Speaks());
    }

    protected override void OnPaused(bool paused)
    {
        if (paused) StopRecording();
        else StartRecording();
    }

    protected override void OnDestroyed()
    {
        Status.onMicrophoneChange -= OnMicrophoneChange;
        _recorder.Stop();
        _voiceConnection.Disconnect();
        base.OnDestroyed();
    }

    static void ShowOwnVoice(bool speaks)
    {
        if (DataManager.Instance.userInfo is { } user) CharacterBubbleManager.Instance.ShowVoice(user.id, speaks);
    }

    void OnMicrophoneChange(bool on)
    {
        if (on) StartRecording();
        else StopRecording();
    }

    void Enter()
    {
        if (_room != null) _voiceConnection.EnterOrCreate(_room.Name, _enterRoomParams);
    }

    void OnJoinedVoiceRoom()
    {
        var room = _voiceConnection.Room!;
        foreach (var member in room.Members.Where(member => member != room.Own)) AddSpeaker(member);
        StartRecording();
    }

    void AddSpeaker(RoomMember member) => _speakers[member.Number] = RemoteVoice.Of(member, Node);

    void RemoveSpeaker(int number)
    {
        if (_speakers.TryRemove(number, out var speaker)) Destroy(speaker.OrNull()?.Object);
    }

    void FallSilent()
    {
        StopRecording();
        foreach (var number in _speakers.Keys) RemoveSpeaker(number);
    }

    void Listen(bool on)
    {
        if (on == _recorder.Recording)
        {
            if (_recorder.Lost) Status.LoseMicrophone();
        }
        else if (!on)
        {
            _recorder.Stop();
            ShowOwnVoice(false);
        }
        else if (!_recorder.Start())
        {
            Status.LoseMicrophone();
        }
    }
}
