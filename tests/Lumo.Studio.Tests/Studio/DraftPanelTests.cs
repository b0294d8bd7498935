using Lumo.App.Data;
using Lumo.App.Panel;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class DraftPanelTests : ClientTest
{
    static DraftDataManager Drafts => DraftDataManager.Instance;

    [Theory]
    [InlineData(LanguageCode.English)]
    [InlineData(LanguageCode.ChineseSimplified)]
    public void Ticked_drafts_are_deleted_after_asking(LanguageCode language)
    {
        Open(7, language);
        Play($"wait videoIcon\nwait photoIcon\npicture drafts-hint-{language}\ntap button1");
        Assert.True(Prefs.Has("Draft"));
        Play("tap chooseButton\nwait deleteButtonGray\ntap toggle[1]\nwait deleteButton");
        Play("tap toggle[1]\nwait deleteButtonGray");
        Play($"tap toggle[1]\ntap toggle[5]\npicture drafts-{language}\ntap deleteButton\ntap button1");
        Assert.Equal(7, Drafts.DraftDict.Count);

        Play("tap deleteButton\ntap button2\nwait chooseButton\nwait gone toggle");
        Assert.Equal(["0.mp4", "1.mp4", "3.mp4", "4.mp4", "5.mp4"], Drafts.DraftDict.Keys);
    }

    [Fact]
    public void Leaving_the_choice_forgets_ticks_that_were_scrolled_away()
    {
        Prefs.Set("Draft", "t");
        Open(40);
        Play("tap chooseButton\ntap toggle[1]\nwheel 540 1000 60\nwait 1\nwait toggle[9]\nkey back\nwait gone toggle");
        Play("tap chooseButton\nwait deleteButtonGray");
    }

    [Fact]
    public void A_draft_that_was_published_meanwhile_is_gone()
    {
        Prefs.Set("Draft", "t");
        Open(1);
        var work = DraftRowCell.ToPublishData(Drafts.DraftDict["0.mp4"]);
        Assert.Equal((ProducePublishType.Video, ""), (work.publishType, work.inputContent));
        Assert.Equal(new FileInfo(work.thumbnails.Single()).Length, work.thumbnailSize.Single());

        Drafts.DeleteDraftPhoto(work.assetPath);
        UIPanelManager.Instance.currentPanel!.OnBeforeEnter();
        Play("wait noCell\nwait gone chooseButton\nwait gone rawImage\npicture drafts-empty");
    }

    [Fact]
    public void A_draft_that_the_disk_has_changed_says_so_when_it_is_opened()
    {
        Prefs.Set("Draft", "t");
        Open(2);
        var file = Drafts.DraftDict["1.mp4"].AssetPath;
        File.WriteAllText(file, File.ReadAllText(file).Replace('w', 'v'));
        Play("tap DraftCell/rawImage[1]\nwait toast\nwait text \"The disk has damaged this draft.\"");
        Assert.True(Drafts.DraftDict["0.mp4"].IsIntact);
    }

    [Fact]
    public void A_draft_that_turns_up_meanwhile_is_shown()
    {
        Prefs.Set("Draft", "t");
        Open(0);
        Play("wait noCell");
        Store(0);
        Play("wait gone noCell\nwait videoIcon\nwait chooseButton");
    }

    void Open(int count, LanguageCode language = LanguageCode.English)
    {
        LoadDemo(language);
        Drafts.Init(1);
        for (var i = 0; i < count; i++) Store(i);
        UIPanelManager.Instance.PushPanel(ScreenName.DraftPanel);
        Until(() => UIPanelManager.Instance.currentPanel != null && !UIPanelManager.Instance.PanelChanging);
    }

    void Store(int number)
    {
        var icon = Folder[$"{number}.png"];
        File.WriteAllBytes(icon, Texture.FromPixels(1, 1, [(byte)(90 + number * 25), 160, 220, 255]).ToPng());
        var thumbnail = number % 2 == 0 ? Folder.Write($"{number}.jpg", "cover") : "";
        Drafts.SaveDraftData(icon, thumbnail, Folder.Write($"{number}.mp4", "work"), 0, null, null, false, "");
    }
}
