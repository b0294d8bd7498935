namespace Lumo;

/// <summary>
/// Makes an object with a camera animation for every clip in the folder that the setting "authoring.clips" names.
/// </summary>
public class CreateClipTemplates : Component
{
    protected override void OnStarted()
    {
        var folder = Settings.Get("authoring.clips", "");
        if (!Directory.Exists(folder))
        {
            EngineLog.Error("The setting authoring.clips names no folder.", this);
            return;
        }

        foreach (var clip in Directory.GetFiles(folder, "*.anim").Order())
        {
            new SceneObject(Path.GetFileNameWithoutExtension(clip)).Add<CameraAnimationBase>();
        }
    }
}
