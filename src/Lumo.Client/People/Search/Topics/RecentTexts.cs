using Lumo.App.Panel;

namespace Lumo.App.Topic;

static class RecentTexts
{
    /// <param name="question">The first key of the question.</param>
    /// <param name="list">Shows them.</param>
    public static async Task AskAndForget(string question, string latestPath, UIScrollView list)
    {
        if (!await UIDialogManager.Instance.Ask(question)) return;
        LocalDataTools.Instance.DeleteLocalSave(latestPath);
        if (list) list.ReloadWhenFree();
    }
}
