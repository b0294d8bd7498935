/*
 * Covers the avatar body of a signed-in user: switching to another body, saving it with pictures,
 * updating its text and reading the bundled configurations. Each test starts signed in, and
 * compares what DataManager holds locally with what the server returns through OnServer. Faults
 * and held requests show which local state may change, and when.
 */
using Lumo.App.Data;
using Lumo.AssetBundles;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class BodyTests : AccountTest
{
    readonly string _edited = Outfit("cf_toon_default_character_config_shaonv");

    public BodyTests() => SignIn();

    /// <summary>
    /// Asks the server again on every use, so it shows the stored state and not the local copy.
    /// </summary>
    static UserBodyParameter OnServer => JsonText.Read<UserBodyParameter>(Finish(Data.GetBody()).data!)!;

    static Texture Portrait() => Texture.FromPixels(1, 1, [200, 100, 50, 255]);

    /// <summary>
    /// Gives a fresh file per call, so the pictures of one save have different paths.
    /// </summary>
    string Photo()
    {
        var path = Path.Combine(Folders.Data, $"{Guid.NewGuid():N}.jpg");
        File.WriteAllBytes(path, Portrait().ToJpeg(90));
        return path;
    }

    DataManager.CharacterUpDownloadData Save(string body, Texture? head = null) =>
        Finish(Data.UpdateAndSaveCurrentCharacterReturnAddress(body, Photo(), Photo(), Photo(), head, null));

    [Fact]
    public void A_switch_counts_only_when_the_server_accepts_a_readable_body()
    {
        var first = Data.bodyParameter;
        var card = JsonText.Read<UserBodyParameter>(Finish(HttpManager.Instance.AddBodyCard(_edited, "", 0, 0)).data!)!;

        // Both an unreadable body and a null one must be refused; the request count below shows
        // that neither reached the server.
        Assert.False(Finish(Data.SetBody(card.id, new() { id = card.id, body = "{oh" }))
            || Finish(Data.SetBody(card.id, null)));
        ExpectLogged("切换角色失败");
        // One switch makes three tries, so two of the five failures remain. The accepted switch
        // further down uses them up and gets through on its third try.
        Fault("/body/set", Outcome.Fail, times: 5);
        Assert.False(Finish(Data.SetBody(card.id, card)));
        Assert.Equal((first, first!.id, 3), (Data.bodyParameter, OnServer.id, Requests("/body/set")));

        Assert.True(Finish(Data.SetBody(card.id, card)));
        Assert.Equal((card, card.id), (Data.bodyParameter, OnServer.id));
    }

    [Fact]
    public void No_save_begins_while_another_avatar_is_put_on()
    {
        var card = JsonText.Read<UserBodyParameter>(Finish(HttpManager.Instance.AddBodyCard(_edited, "", 0, 0)).data!)!;
        Task<bool> change;
        // While the server's answer is held, the first switch owns the loading state, so both a
        // save and a second switch are turned away at once.
        using (Hold("/body/set", () => Data.SetBody(card.id, card), out change))
        {
            Assert.Equal(SaveCode.Busy, Save(DefaultAvatar).result);
            Assert.False(Finish(Data.SetBody(card.id, card)) || change.IsCompleted);
        }

        Assert.True(Finish(change) && Data.CheckLoading());
        Assert.Equal((card.id, _edited), (OnServer.id, OnServer.body));
    }

    [Fact]
    public void A_save_stores_the_body_and_makes_its_pictures_the_profiles()
    {
        var (former, head) = (Portrait(), Portrait());
        // A successful save hands the new head over to DataManager and destroys the former one,
        // which is why frames run before the textures are checked.
        Data.SetProfileHead(former);

        var saved = Save(_edited, head);
        Frames();

        Assert.Equal(SaveCode.Saved, saved.result);
        Assert.StartsWith("https://img.lumo.test/avatar/", saved.avatar);
        Assert.StartsWith("https://img.lumo.test/cover/", saved.half);
        Assert.StartsWith("https://img.lumo.test/user/body/", saved.newBodyThumbnailUrl);
        Assert.All([Data.bodyParameter!, OnServer],
            body => Assert.Equal((_edited, saved.newBodyThumbnailUrl), (body.body, body.bodyThumbnail)));
        Assert.Equal((saved.avatar, saved.half), (Data.userInfo!.avatar, Data.userInfo.cover));
        Assert.Equal(saved.avatar, UserDataManager.Instance.GetData(Data.userInfo.id)!.avatar);
        Assert.Equal((head, true, false), (Data.profileHead, head.Alive, former.Alive));
        Assert.True(Finish(Data.DownloadProfilePicture(saved.half, PhotoType.Half, isSelf: true)));

        // Address and head change together: when the profile update fails, the save still counts
        // as done, but both stay as they were and the new portrait isn't taken over.
        Fault("/user/profile/update", Outcome.Fail);
        Assert.Equal(SaveCode.Saved, Save(DefaultAvatar, Portrait()).result);
        Assert.Equal((saved.avatar, head), (Data.userInfo.avatar, Data.profileHead));
    }

    [Fact]
    public void A_refused_save_changes_nothing()
    {
        var photo = Photo();
        Assert.Equal(SaveCode.EmptyBody, Finish(Data.UpdateAndSaveCurrentCharacter("", "", photo, photo, null, null)));
        // The first path names a missing file and the second is null. NoPicturePath wins, so paths
        // are tested for presence before any file is looked up.
        Assert.Equal(SaveCode.NoPicturePath,
            Finish(Data.UpdateAndSaveCurrentCharacter(_edited, "gone", null, photo, null, null)));
        Assert.Equal(SaveCode.NoPictureFile,
            Finish(Data.UpdateAndSaveCurrentCharacter(_edited, photo, photo, "gone", null, null)));
        Assert.Equal(0, Requests("/body/update"));

        // An unreadable body gives -3, the server code A0410 gives -2 and another refusal gives
        // -1. No picture address is returned in the refused cases.
        Assert.Equal(-3, Save("{oh").result);
        foreach (var (serverCode, expected) in new[] { ("A0410", -2), ("A0100", -1) })
        {
            using var fault = Fault("/body/update", Outcome.Code, serverCode);
            var saved = Save(_edited);
            Assert.Equal((expected, ""), (saved.result, saved.avatar + saved.half + saved.newBodyThumbnailUrl));
        }

        Assert.Equal((DefaultAvatar, true, 0),
            (Data.bodyParameter!.body, Data.CheckLoading(), Requests("/user/profile/update")));
        Data.bodyParameter = null;
        Assert.Equal(SaveCode.NoCurrentBody, Save(_edited).result);
    }

    [Fact]
    public void When_the_upload_fails_the_body_is_saved_all_the_same()
    {
        // Without an upload token the pictures are given up but the body isn't: the text changes
        // on both sides, while thumbnail, avatar and head stay and no profile update is sent.
        Fault("/oss/token", Outcome.Fail);
        var before = (Data.bodyParameter!.bodyThumbnail, Data.userInfo!.avatar);

        Assert.Equal(SaveCode.SavedWithoutPictures, Save(_edited, Portrait()).result);

        Assert.Equal((_edited, _edited), (Data.bodyParameter.body, OnServer.body));
        Assert.Equal(before, (Data.bodyParameter.bodyThumbnail, Data.userInfo.avatar));
        Assert.Equal((null, 0), (Data.profileHead, Requests("/user/profile/update")));
    }

    [Fact]
    public void Update_body_changes_only_the_servers_text()
    {
        Assert.False(Finish(Data.UpdateBody("")) || Finish(Data.UpdateBody("{oh")));
        Assert.True(Finish(Data.UpdateBody(_edited, "ignored", "987654")));
        // The local body keeps its former text after a successful update, so callers can't read
        // the new one from bodyParameter.
        Assert.Equal((DefaultAvatar, _edited), (Data.bodyParameter!.body, OnServer.body));
    }

    [Fact]
    public void Configurations_come_from_the_content()
    {
        var assets = AssetManager.Instance;
        // The address has to be set before initialisation, and configurations can be read once the
        // manager is ready.
        assets.contentUrl = "https://assets.lumo.test/linux/";
        assets.InitAssetManager();
        Until(() => assets.ready);

        Assert.Equal("CfOrvinHeadNew", Finish(Data.GetDefaultCharacter())!.headAsset!.assetName);
        Assert.Contains("CfOrvinHeadNew", Finish(Data.GetDefaultCharacterJson()));
        Assert.EndsWith("_girl", Finish(Data.GetBodyConfig("cf_toon_default_character_config_girl"))!.referenceId);
        Assert.Null(Finish(Data.GetBodyConfig("")));
    }
}
