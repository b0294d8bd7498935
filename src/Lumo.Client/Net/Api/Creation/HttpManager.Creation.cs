using Lumo.App.Data;
using static Lumo.ApiRequest;

namespace Lumo;

// The lists of the avatar editor and of the shooting choosers, and saved combinations of motions. Pages count from 1.
public partial class HttpManager
{
    /// <summary>
    /// Unlike all others, a failure has the code "-1", the server's code as error and its undecoded message as data.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetAmdColorList(string listName) =>
        Post("/list/panel/color", ("listName", listName)).As(reply => Answer(reply.Text),
            readFailure: reply => new()
            {
                code = LumoNetCode.Default,
                error = reply.Reply(user_code),
                data = reply.Reply(user_msg)
            });

    public Task<ResultWithCodeAndData<string>> GetAmdAvatarList(
        int showAll, string listName, int bodyType, int pageNo, int pageSize = 20) =>
        Post("/list/panel/avatar/AMD",
            ("showAll", showAll), ("listName", listName), ("pageNo", pageNo), ("bodyType", bodyType),
            ("pageSize", pageSize)).AsText();

    public Task<ResultWithCodeAndData<string>> GetCreationList(
        string listName, int pageNo, int pageSize, long lastId = 0) =>
        Post("/list/panel/creation/AMD",
            ("listName", listName), ("pageNo", pageNo), ("pageSize", pageSize), ("lastId", lastId)).AsText();

    public Task<ResultWithCodeAndData<string>> GetCreationTabs(string primaryCategory) =>
        Post("/list/panel/creation/list/tabs", ("primaryCategory", primaryCategory)).AsText();

    /// <summary>
    /// The data is a whole envelope. With a player's id: the actions that can be aimed at that player.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetCreationAction(
        string listName, int pageNo, int pageSize, long destId = 0) =>
        Post("/list/panel/creation/item/action",
            ("listName", listName), ("pageNo", pageNo), ("pageSize", pageSize), ("destId", destId)).AsText();

    /// <summary>A page of music; the data is a whole envelope.</summary>
    public Task<ResultWithCodeAndData<string>> CreatePanelMusic(string listName, int pageNo, int pageSize) =>
        Post("/list/panel/creation/music", ("listName", listName), ("pageNo", pageNo), ("pageSize", pageSize)).AsText();

    /// <summary>The data is a whole envelope, whose code says whether the action may be used.</summary>
    public Task<ResultWithCodeAndData<string>> CreateActionClick(long id) =>
        Post("/action/click", ("actionItemId", id)).AsText();

    public Task<ResultWithCodeAndData<string>> CreateActionPay(long id, string result) =>
        Post("/action/pay", ("actionItemId", id), ("result", result)).Booked().AsEnvelopeText();

    public Task<ResultWithCodeAndData<List<int>>> GetMusicIdList(int index) =>
        Get("asset/music/type", ("dirNameType", index)).AsRecord<List<int>>();

    public Task<ResultWithCodeAndData<List<ProduceAssetModel>>> GetMusicData(List<int> ids) =>
        Get("asset/music/ids", ("idList", string.Join(',', ids))).AsRecord<List<ProduceAssetModel>>();

    public Task<ResultWithCodeAndData<string>> SaveCombineList(string combineName, string cropClipData) =>
        Post("/motion/insert", ("combineName", combineName), ("cropClipData", cropClipData)).Once().AsText();

    /// <summary>Renames; the clips of a combination never change.</summary>
    public Task<ResultWithCodeAndData<string>> UpdateCombineList(
        long combineId, string combineName, string? cropClipData = null) =>
        Post("/motion/update", ("combineId", combineId), ("combineName", combineName)).AsText();

    public Task<ResultWithCodeAndData<string>> DeleteCombineList(long combineId) =>
        Post("/motion/delete", ("combineId", combineId)).AsText();

    public Task<ResultWithCodeAndData<string>> GetCombineCount() => Get("/motion/count").AsText();

    public Task<ResultWithCodeAndData<string>> GetCombineList(long lastId, int pageSize) =>
        Get("/motion/list", ("lastId", AtLeast(0, lastId))).AsText();
}
