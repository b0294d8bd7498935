/*
 * Hands the post id it is opened with to the body panel, without waiting for that to finish, and
 * closes on the exit button; data that is no string becomes empty text.
 */
using Lumo.App.Panel;

namespace Lumo;

/// <summary>One post by itself.</summary>
public class SinglePostDisplayPanel : BasePanel
{
    public SinglePostDisplayBodyPanel displayBody;
    public Button exitBtn;

    /// <param name="data">The post's id as text.</param>
    public override void OnLoad(object? data)
    {
        exitBtn.Clicked.Add(Close);
        displayBody.SetData(data as string ?? "").Forget();
    }

    public override string GetPanelDisplayName() =>
        Locale.GetText(LocaleKey.SinglePostDisplayPanel_GetPanelDisplayName);
}
