namespace Lumo;

/// <summary>Plays its object's sound while a direction key is held.</summary>
public class StepSounds : Component
{
    protected override void OnFrame()
    {
        var steps = Get<SoundSource>()!;
        if (Input.Axis("Horizontal") == 0 && Input.Axis("Vertical") == 0) steps.Stop();
        else if (!steps.Playing) steps.Play();
    }
}
