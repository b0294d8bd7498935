namespace Lumo;

/// <summary>Makes an object with a camera animation for every clip in the folder that the setting "authoring.clips" names.</summary>
public class CreateClipTemplates : Component
{
    const string AnimationClass = "CameraAnimationBase";

    protected override void OnStarted()
    {
        var folder = Settings.Get("authoring.clips", "");
        var animation = Array.Find(typeof(CreateClipTemplates).Assembly.GetTypes(), type => type.Name == AnimationClass);
        if (animation == null || !Directory.Exists(folder))
        {
            EngineLog.Error($"This needs the class {AnimationClass} and a folder in the setting authoring.clips.", this);
            return;
        }

        foreach (var clip in Directory.GetFiles(folder, "*.anim").Order()) new SceneObject(Path.GetFileNameWithoutExtension(clip)).Add(animation);
    }
}
