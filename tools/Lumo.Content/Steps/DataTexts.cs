using System.Text.Json.Nodes;
using Lumo.Content.Building;

namespace Lumo.Content.Steps;

/// <summary>
/// Some texts are data: the program compares them with each other or sends them to the server, so rewording one breaks
/// it.
/// </summary>
static class DataTexts
{
    const string Tab = "/InitFirstList/tabs/FindPart_TabDataSource/the_tabName";
    const string PopupTab = "/InitFirstList/Tabs/FindPart_TabDataSource/the_tabName";
    const string Inserted = "/RefreshDataAPICall/result/data/Insert";
    const string NoneText = "CreateCommonSmallCell/LoadTexture";

    // The server's categories of the pickers, the same in every language.
    static readonly (string Code, string[] Keys)[] Codes =
    [
        ("101", ["BackgroundPanel" + Tab]),
        ("102", [
            "MotionPanel" + Tab, "MatchMotionPopPanel" + PopupTab, "WorldMotionPopPanel" + PopupTab,
            "CharacterAnimationController/ReturnDefault/RemoveCurrentSelect",
            "CharacterAnimationController/ResetCurrentMotion/RemoveCurrentSelect",
            "ActionTimelinePopupPanel/PlaySelfExitAnimation/RemoveCurrentSelect",
            "MotionWorldDataSource/PrepareScrollViewData/mcd/ActionCellData",
        ]),
        ("103", ["ShotPanel" + Tab, "MatchShotPopPanel" + PopupTab]),
        ("104", ["EffectPanel" + Tab, "MatchEffectPopPanel" + PopupTab]),
        ("105", ["MusicPanel" + Tab, "MatchMusicPopPanel" + PopupTab, "WorldMusicPopPanel" + PopupTab]),
        ("106", ["MotionWorldDataSource/PrepareScrollViewData/mcd/ActionCellData1"]),
    ];

    static readonly (string Key, string Twin)[] Equal =
    [
        ("InteractionPlayerController/PlayInviteAnimation", "LumoAddFriendMessage/AddFriendName"),
        ("InteractionPlayerController/SetPlayMultiAnimation", "LumoAddFriendMessage/AddFriendName"),
        ("TabDataSource/PrepareScrollViewData1", "TabDataSource/PrepareScrollViewData"),
        ("CommentPanel/OnLoad/AddListener/sendMessageInput/placeholder/FindPart_RichLabel/text",
            "CommentPanel/OnLoad/AddListener"),
        .. new[] { "onePiece", "topWear", "headWear" }
            .Select(tab =>
                ($"MainPanelShopPanel/OnLoad/dynamicBar/{tab}/levelTwoDisplay1", $"DynamicBar/Template/{tab}")),
    ];

    /// <summary>The text is one JSON record and a comma, which the program puts in front of a list.</summary>
    public static bool IsRecord(string key) => key.Contains(Inserted);

    public static void Check(ContentPlan plan, IReadOnlyDictionary<string, LocaleText> texts)
    {
        foreach (var (code, keys) in Codes)
        {
            foreach (var key in keys)
            {
                Expect(key, $"must be {code} in both languages", text => text.Both.All(one => one == code));
            }
        }
        foreach (var (key, twin) in Equal) Expect(key, $"must equal {twin}", text => Is(twin, text.Both));
        foreach (var key in texts.Keys.Where(IsRecord))
        {
            Expect(key, "must be one JSON record and a comma", text => text.Both.All(one => DisplayName(one) != null));
            if (key.EndsWith(Inserted))
            {
                Expect(key, $"must be named like {NoneText}", text => Is(NoneText, text.Both.Select(DisplayName)));
            }
        }

        bool Is(string key, IEnumerable<string?> both) =>
            texts.TryGetValue(key, out var text) && both.SequenceEqual(text.Both);

        void Expect(string key, string rule, Func<LocaleText, bool> holds)
        {
            if (texts.TryGetValue(key, out var text) && !holds(text)) plan.Fault(text.Origin, $"{key} {rule}");
        }
    }

    static string? DisplayName(string record)
    {
        try
        {
            return record.EndsWith(',') && JsonNode.Parse(record[..^1]) is JsonObject fields
                ? fields["displayName"]?.ToString()
                : null;
        }
        catch (System.Text.Json.JsonException)
        {
            return null;
        }
    }
}
