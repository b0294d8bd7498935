using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>One role suit in large, with the ways to its pieces and its story.</summary>
public class RoleSuitDisplayPanel : BasePanel
{
    const float ToastSeconds = 3;

    public Button exitButton, ItemButton, StoryButton;
    public RichLabel processText;
    public WebTextureImage Cover;

    RoleSuitDetailData? _suit;

    static HttpManager Http => HttpManager.Instance;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        _suit = (data as BodySuitTabData)?.character;
        if (_suit == null) return;
        if (_suit.progress is [var collected, var all, ..])
        {
            // Of a complete one, with the link to where it can be worn.
            var text = LocaleKey.RoleSuitDisplayPanel_OnLoad_processText_text;
            processText.Text = Locale.GetText(Locale.KeyAt(text, collected < all ? 0 : 1), collected, all);
        }

        Cover.SetTexture(_suit.background);
        ItemButton.Clicked.Add(() => Open(_suit.id, showStory: false));
        StoryButton.Clicked.Add(() => Open(_suit.id, showStory: true));
    }

    static async Task Open(long suitId, bool showStory)
    {
        if (await Dialogs.WhileLoading(Fetch(suitId)) is not { } content) return;
        content.ShowStory = showStory;
        Popups.PushPanel(ScreenName.RoleSuitItemPanel, content);
    }

    /// <summary>None, and the user knows why, when something is missing.</summary>
    static async Task<RoleSuitItemPanelData?> Fetch(long suitId)
    {
        var items = await Http.GetSuitItems(suitId);
        if (!Has(items)) return null;
        var tale = await Http.GetSuitTale(suitId);
        if (!Has(tale)) return null;

        var content = new RoleSuitItemPanelData { Items = items.data! };
        foreach (var chapter in tale.data!)
        {
            var text = chapter.unlock == 1 ? await Http.GetSuitTaleContent(chapter.id) : null;
            if (text != null && !Has(text)) return null;
            content.Chapters.Add((chapter, text?.data));
        }

        return content;
    }

    static bool Has<T>(ResultWithCodeAndData<T> answer) where T : class
    {
        if (answer is { Ok: true, data: not null }) return true;
        Dialogs.Toast(answer.Ok ? LumoNetError.Other : answer.error, ToastSeconds);
        return false;
    }
}
