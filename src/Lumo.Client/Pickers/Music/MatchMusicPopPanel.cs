using Lumo.App.Data;
using static Lumo.LumoNetworkManager;

namespace Lumo.App.CreatePanel;

/// <summary>The music, for a room. A bar names the chosen piece, and can drop it.</summary>
public class MatchMusicPopPanel : ProducePopSubPanel
{
    public UIScrollView music_List;
    public Image usingMusic;
    public Label usingMusicName;
    public Button cancel;

    /// <summary>Of the name on the bar, in characters.</summary>
    public int max_Lenth = 15;

    protected override (UIScrollView, string) Kind => (music_List, CurrentCellData.music);

    static ProduceAudioManager Music => ProduceAudioManager.Instance;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        cancel.Clicked.Add(Drop);
        Picker.Applied += _ => ShowBar();
        ShowBar();
    }

    void ShowBar()
    {
        usingMusic.Object.Active = Music.TempMusic != "";
        usingMusicName.Text = Music.TempMusicName.Shortened(max_Lenth, "…");
    }

    void Drop()
    {
        if (RoomManager.Instance.IsFriends) Network.UpdateRoomProperty("True", room_music_state);
        Network.UpdateRoomProperty("", room_music);
        Music.Clean();
        ShowBar();
    }
}
