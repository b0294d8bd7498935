using System.Text.Json.Nodes;
using Lumo.App.Data;

namespace Lumo.Client.Tests;

/// <summary>A user at home, who is going to shoot alone.</summary>
public abstract class ShootTest : AppTest
{
    protected const string ToPhoto = "tap makePhotoButton\nwait ProduceSinglePanel\ntap photoButton\n";

    protected ShootTest(bool graphics = false) : base(graphics)
    {
        HaveSignedIn();
        Settings.Set("region", "oversea");
        StartApp();
        Reach(ScreenName.MainPanel);
        Until(() => CameraDirector.Instance._status == CameraDirector.CameraStatus.Main);
    }

    protected static DraftDataManager Drafts => DraftDataManager.Instance;
}
