using Lumo.App.Panel;

namespace Lumo.Character;

/// <summary>Changes to the own avatar that are not saved yet when the user wants to go elsewhere.</summary>
public static class UnsavedEdits
{
    const int Drop = 1, Save = 2;

    public static bool Any => Avatar.OrNull()?.configChanged == true;

    static CharacterAssetController? Avatar => CharacterManager.Instance.SelfAssetController;

    public static async Task Undo()
    {
        if (Avatar.OrNull() is not { } avatar) return;
        await avatar.Undo();
        avatar.configChanged = false;
    }

    /// <summary>The texts for <see cref="MayLeave"/>, whose keys are numbered in this order.</summary>
    public static string[] Question(string key) => [.. Enumerable.Range(0, 5).Select(i => Locale.GetText(Locale.KeyAt(key, i)))];

    /// <summary>Asks what shall become of them. False keeps the user here.</summary>
    /// <param name="texts">Title, question and three buttons: to stay, to drop the changes, to save them.</param>
    public static async Task<bool> MayLeave(string[] texts)
    {
        if (!Any) return true;
        switch (await UIDialogManager.AnswerOf(take => UIDialogManager.Instance.ShowDialog3Buttons(
            texts[0], texts[1], texts[2], texts[3], texts[4], take)))
        {
            case Drop:
                await Undo();
                return true;
            case Save:
                return await CharacterManager.Instance.SaveSelf();
            default:
                return false;
        }
    }
}
