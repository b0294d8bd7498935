/*
 * Gives editor tests a dressed avatar on the stage with BodyPanel already open, and the helpers to
 * move between panels. The constructor puts the avatar there before the menu opens, and the tests
 * reach its values through Avatar.
 */
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.Client.Tests;

/// <summary>
/// The own avatar on the stage, dressed, with the menu of the body in front of it. Pictures show both.
/// </summary>
public abstract class EditorTest : StageTest
{
    /// <summary>
    /// Graphics are switched on just when there is a folder for the pictures.
    /// </summary>
    protected EditorTest(string outfit = TestAvatars.Default) : base(graphics: PictureFolder != null)
    {
        Avatar = PutOwn(outfit).assetController!;
        Stage.ChangeDefaultLightRole();
        CutTo(CameraDirector.CameraStatus.Body);
        Open<BodyPanel>();
    }

    protected static UIPanelManager Panels => UIPanelManager.Instance;

    protected static PinchDataManager Editors => PinchDataManager.Instance;

    protected CharacterAssetController Avatar { get; }

    protected float[] BodyValues => Avatar.currentConfig!.bodyParameters;

    protected float[] HeadValues => Avatar.currentConfig!.headParameters;

    protected static T Open<T>(object? data = null) where T : BasePanel
    {
        // A change of panels that is still running must end before the next push.
        Until(() => !Panels.PanelChanging);
        Assert.True(Panels.PushPanel(typeof(T).Name, data));
        return Top<T>();
    }

    protected static T Top<T>() where T : BasePanel
    {
        // Once this wait is over, the cast below can't fail.
        Until(() => Panels.GetCurrentPanel() is T && !Panels.PanelChanging);
        return (T)Panels.GetCurrentPanel()!;
    }
}
