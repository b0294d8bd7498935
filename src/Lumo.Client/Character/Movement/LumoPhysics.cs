namespace Lumo.Character;

/// <summary>
/// Whether avatars stand on the ground of a place and bump into things. Off at home and on the plain stage, which have
/// no ground.
/// </summary>
public class LumoPhysics : Singleton<LumoPhysics>
{
    /// <summary>Setting it switches every avatar; those that are made later follow it.</summary>
    public bool UsePhysics
    {
        get;
        set
        {
            foreach (var avatar in CharacterManager.Instance.GetControllers())
                avatar.movementController.OrNull()?.UsePhysics = value;
            DebugTool.D($"打开物理设置 {value}");
            field = value;
        }
    }

    /// <summary>
    /// Switches it off for a change of the stage. The answer puts the flag back, and then that of every avatar.
    /// </summary>
    public Action Suspend()
    {
        var before = UsePhysics;
        var present = CharacterManager.Instance.GetControllers()
            .ConvertAll(avatar => (Avatar: avatar, Walks: avatar.movementController.OrNull()?.UsePhysics == true));
        UsePhysics = false;
        return () =>
        {
            // Who has come meanwhile goes by the common switch.
            UsePhysics = before;
            foreach (var (avatar, walks) in present)
                avatar.OrNull()?.movementController.OrNull()?.UsePhysics = walks;
        };
    }
}
