using Lumo.App;
using Lumo.App.Command;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.Client.Tests;

public class CommandSetTests : ClientTest
{
    const string Model = """{"assetName":"sea","assetAddress":"wave"}""", User = "5000000007";

    /// <summary>Good lines that act on an avatar, and what comes of them without it.</summary>
    static readonly (string Line, int Result)[] AboutAvatars =
    [
        ($"asset_action| +{User} |{Model}", -1), ($"actionLoop_state|{User}|tRUE", -1), ("animinfo", 1),
        ($$"""character_position|{{User}}|{"Position":[7,0,0],"MoveStatus":"ForwardOnly"}""", 1),
        ($$"""character_selfie|{{User}}|{"rotation":[0,0,0,-1]}""", 1),
        ($$"""facecatch_data|{{User}}|{"time":4,"data":[1],"neckData":[0,0,0,1]}""", 1),
        ($"facecatch_state|{User}|2|2", 1), ($"facecatch_state|{User}|-3|0", 1),
        ($"character_speak|{User}|你好 you", 1), ($"character_prepare_speak|{User}|False", 1),
    ];

    /// <summary>Good lines that dress the stage.</summary>
    static readonly string[] AboutTheStage =
    [
        $"asset_bg|{Model}|Silent", $"asset_camera|{Model}", $"asset_particle|{Model}", $"asset_filter|{Model}",
        $"asset_sticker|{Model}", $"asset_music_change|{Model}", $"asset_music_use|{Model}|Force",
        """produce_type|{"produceMode":"shortvideo"}""",
    ];

    public CommandSetTests() => CommandManager.Instance.Init();

    [Fact]
    public void Without_the_avatar_placements_faces_and_words_are_taken_for_done() =>
        Assert.All(AboutAvatars, about => Assert.Equal(about.Result, Run(about.Line).resultCode));

    [Fact]
    public void Unreadable_lines_fail_without_a_trace()
    {
        var counted =
            AboutAvatars.Select(about => about.Line)
                .Concat(AboutTheStage).Concat(["scene", "camerainfo"]);
        string[] bad =
        [
            .. counted.Select(line => line + "|"),
            .. counted.Where(line => line.Contains('|')).Select(line => line[..line.LastIndexOf('|')]),
            .. counted.Where(line => line.Contains(User)).Select(line => line.Replace(User, "9223372036854775808")),
            .. from line in counted
               where line.Contains('{')
               from json in (string[])["", "null", "[]", "7", "{"]
               where json != "null" || !MayBeNone(line)
               select line[..line.IndexOf('{')] + json + line[(line.LastIndexOf('}') + 1)..],
            $"asset_bg|{Model}|silent", $"asset_bg|{Model}|4", $"asset_bg|{Model}|Normal,Silent",
            $"actionLoop_state|{User}|1",
            $$"""character_position|{{User}}|{"Position":["a"]}""",
            $$"""character_position|{{User}}|{"Angle":[0,1e39,0]}""", $$"""character_selfie|{{User}}|{"rotation":7}""",
            $$"""character_selfie|{{User}}|{"rotation":[0,0,0,0]}""",
            $"facecatch_state|{User}|1.5|0", "docommand|room|-startinterelement",
            "docommand|room|-startinterelement|-1",
            "camera", "camera|-to|x", "camera|-back|x", "channel", "channel|x", "channel|2147483648", "channel|1|2",
            "player|", "room_step_next", "room_step_last|a|b"
        ];
        var before = Logged.Count();
        Assert.All(bad, line => Assert.Equal(-1, Run(line).resultCode));
        Assert.Empty(Logged.Skip(before));
    }

    [Fact]
    public void Lines_that_ask_for_nothing_succeed() =>
        Assert.All((string[])["camera|-to", "camera|-to|1|2", "camera|up|1",
            "asset_bg|null|Silent", "asset_music_use|null|Silent"],
            line => Assert.Equal(1, Run(line).resultCode));

    [Fact]
    public void A_query_answers_with_the_live_object_if_there_is_one()
    {
        Assert.Same(CharacterManager.Instance, Run("player").resultData);
        Assert.Same(RoomManager.Instance, Run("room").resultData);
        Assert.Equal((1, null), Run("camerainfo") is var none ? (none.resultCode, none.resultData) : default);
    }

    [Fact]
    public void The_channel_is_stored_but_not_for_another_player()
    {
        LoadDemo();
        var result = Run("channel|3");
        Assert.Equal(-1, Finish(CommandManager.Instance.CommandParserFromPlayer(4, "channel\t4")).resultCode);
        Assert.Equal((1, 3, 3), (result.resultCode, result.resultData, Lumo.App.App.Instance.WorldChannel));
    }

    [Fact]
    public void Without_a_room_steps_move_the_panels()
    {
        LoadDemo();
        var panels = UIPanelManager.Instance;
        Assert.Equal(1, Run("room_step_next|Any").resultCode);
        Advance(1);
        panels.PushPanel(ScreenName.SettingPanel);
        Advance(1);
        Assert.Equal(1, Run("room_step_last|SettingPanel").resultCode);
        Assert.IsType<MainPanel>(Assert.Single(panels.Panels));
    }

    /// <summary>A room may have chosen no background and no music.</summary>
    static bool MayBeNone(string line) => line.StartsWith("asset_bg") || line.StartsWith("asset_music_use");

    static LumoCommandResult Run(string line) => Finish(CommandManager.Instance.CommandParser(line.Replace('|', '\t')));
}
