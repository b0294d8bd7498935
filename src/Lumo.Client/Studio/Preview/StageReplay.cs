using Lumo.App;

namespace Lumo;

/// <summary>
/// Plays a take again on the living stage, in a loop: camera, motions and recorded faces, with the sound of the film.
/// </summary>
public sealed class StageReplay : Component
{
    const string Default = "Default", Preview = "Preview";

    SoundSource _sound;
    ProduceStateMachine _machine;
    float _time, _length;

    /// <summary>0 to 1.</summary>
    public float Progress => _length > 0 ? Math.Min(_time / _length, 1) : 0;

    public void Play(SoundClip? sound, float seconds)
    {
        (_sound.Clip, _length) = (sound, seconds);
        _machine.ExChangeState(Preview);
    }

    public void Stop() => _machine.ExChangeState(Default);

    protected override void OnCreated()
    {
        (_sound, _machine) = (Add<SoundSource>(), Add<ProduceStateMachine>());
        _machine.RegisterState(Default, new());
        _machine.RegisterState(Preview, new(Begin, GoOn, () => _sound.Stop()));
    }

    void GoOn()
    {
        _time += Clock.Delta;
        if (_time > _length) _machine.ExChangeState(Preview);
    }

    void Begin()
    {
        _time = 0;
        ProduceStatusController.Instance.SetFaceCatchModel(FaceCatchState.preview);
        RoomManager.Instance.RestartAll();

        // The film has the music already.
        ProduceAudioManager.Instance.StopPlay();
        _sound.Play();
    }
}
