using Concentus;
using Lumo.App.Net.Multiplayer;
using Lumo.Character;

namespace Lumo;

/// <summary>Somebody else in the room, as far as they are heard.</summary>
public class RemoteVoice : Component
{
    readonly SoundClip _clip = SoundClip.Live(1, VoiceFormat.Rate);
    readonly IOpusDecoder _decoder = VoiceFormat.Decoder();
    readonly float[] _samples = new float[VoiceFormat.LongestPacket];
    readonly SpeechSign _sign = new();
    SoundSource _source;
    long _userId;

    internal static RemoteVoice Of(RoomMember member, Node parent)
    {
        var voice = new SceneObject($"Voice {member.UserId}", parent).Add<RemoteVoice>();
        voice._userId = member.UserId;
        return voice;
    }

    /// <summary>A packet, on any one thread.</summary>
    internal void Hear(ReadOnlySpan<byte> packet)
    {
        var samples = _samples.AsSpan(0, _decoder.Read(packet, _samples));
        _clip.Feed(samples);
        _sign.Hear(samples);
    }

    protected override void OnCreated()
    {
        _source = Add<SoundSource>();
        _source.Clip = _clip;
        _source.Play();
    }

    protected override void OnFrame()
    {
        // What is heard goes into the film, and who has ended their own one sooner may talk already.
        _source.Mute = VideoRecorder.Instance.recording;
        CharacterBubbleManager.Instance.ShowVoice(_userId, _sign.Speaks());
    }

    protected override void OnDestroyed()
    {
        CharacterBubbleManager.Instance.ShowVoice(_userId, false);
        Destroy(_clip);
    }
}
