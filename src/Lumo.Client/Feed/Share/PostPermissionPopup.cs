using Lumo.App.Panel;

namespace Lumo;

/// <summary>Asks who may see a post: 0 everybody, 1 friends, 2 only the author.</summary>
public class PostPermissionPopup : ChoiceSheet, IPermissionDialog
{
    public Button publicVisible, friendsVisible, privateBtn;

    /// <summary>A check mark and a title for each choice.</summary>
    public SceneObject[] visibleToggle = [];

    public TextGraphic[] titleText = [];

    public void InitDialog(int status)
    {
        Bind(publicVisible, 0);
        Bind(friendsVisible, 1);
        Bind(privateBtn, 2);
        Open(status);
    }

    protected override void Mark(int chosen)
    {
        for (var i = 0; i < titleText.Length; i++)
        {
            visibleToggle[i].Active = i == chosen;
            Write(titleText[i], i == chosen);
        }
    }
}
