/*
 * Lets the user save, wear, rename and delete outfits that the server keeps. OnLoad creates the
 * slot counter and connects the list's callbacks to the methods here, so it has to run before the
 * panel is entered or asked whether it may close. Each action goes to the server first and changes
 * the list only after success; the outcome of a failure is shown as a toast. Saving also depends
 * on the number of free slots, which is fetched again after a save or a delete.
 */
using Lumo.App.Data;
using static Lumo.AliyunOSSUpload;

namespace Lumo.App.Panel;

/// <summary>The user's own outfits: keeps what the avatar wears, and puts it on again.</summary>
public class CustomizeSuitPanel : EditorPanel
{
    const float ToastSeconds = 2;

    public CustomizeSuitScrollerController ScrollPanel;
    public Label CustomizeSuitCountText;
    public Button AddSlotButton;

    OutfitSlots _slots;

    static HttpManager Http => HttpManager.Instance;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        _slots = new(CustomizeSuitCountText);
        AddSlotButton.Clicked.Add(_slots.AddSlot);
        ScrollPanel.AddPressed = () => SaveSuitConfig().Forget();
        ScrollPanel.Pressed = outfit => Dialogs.WhileLoading(Wear(outfit.ID)).Forget();
        ScrollPanel.LongPressed = ShowMenu;
    }

    // Also on the way back from topping up.
    public override void OnBeforeEnter()
    {
        base.OnBeforeEnter();
        ScrollPanel.StartLoadData();
        _slots.GetCustomizeSuitCount().Forget();
    }

    public override bool CanPopPanel() => !_slots.IsConverting;

    /// <summary>
    /// The data source reads the toggle when it fetches, so the entries have to be loaded again.
    /// </summary>
    protected override void OnOtherGenderSwitched() => ScrollPanel.StartLoadData();

    /// <summary>Photographs the avatar and stores what it wears under a name, whatever that is.</summary>
    static async Task<ResultWithCodeAndData<CustomizeSuitData>> Store(string name)
    {
        using var photos = await AvatarPhotos.Take(PhotoType.ClothesSuit);
        // The checks run in order and stop at the first miss: an outfit to store, a photo with a
        // path, an upload that yields exactly one picture. A miss sends nothing to be saved and is
        // answered as ConnectionUnstable. Awaiting inside the method keeps the photos undisposed
        // until upload and save are over.
        return Pinch.GetClothesSuitConfigJson() is { } outfit && photos[0].path != ""
            && await PictureUpload.Store(aliyun_SuitPath, photos.Files) is [var picture]
            ? await DataManager.Instance.Deliver(
                () => Http.SaveCustomSuit(outfit, name, (int)Pinch.GetBodyType(), picture))
            : new() { code = LumoNetCode.ACTIONOUTLINE, error = LumoNetError.ConnectionUnstable };
    }

    /// <param name="key">Of the title; those of the hint and the buttons follow.</param>
    /// <param name="name">The present one.</param>
    /// <param name="save">Answers the code of the server, which may want another name.</param>
    static void AskForName(string key, string name, Func<string, Task<string?>> save)
    {
        // Only button 1 calls save; any other answers false at once. After a save the callback
        // answers true for OutfitNameRefused alone, so other failures answer false just as success
        // does.
        Dialogs.ShowDialog2ButtonsWithCustomizeSuitInput(
            Text(0), Text(1), name, Text(2), Text(3),
            async (button, text) => button == 1 && await save(text) == LumoNetCode.OutfitNameRefused);

        string Text(int index) => Locale.GetText(Locale.KeyAt(key, index));
    }

    async Task SaveSuitConfig()
    {
        // The count is null while no request has succeeded, so it is asked for once more here.
        // Then null gives a toast, 3 asks for a name, and 0 offers another slot.
        if (_slots.Free == null) await _slots.GetCustomizeSuitCount();
        if (_slots.Free == null) Dialogs.Toast(LumoNetError.ConnectionUnstable, ToastSeconds);
        else if (_slots.Free > 0)
        {
            AskForName(
                LocaleKey.CustomizeSuitPanel_SaveSuitConfig_ShowDialog2ButtonsWithCustomizeSuitInput, "",
                name => Dialogs.WhileLoading(UploadCustomizeSuit(name)));
        }
        else if (await Dialogs.Ask(LocaleKey.CustomizeSuitPanel_SaveSuitConfig_ShowDialog2Buttons, first: 4))
        {
            // Buying does not go on to save; the user presses the entry again, by then with the
            // new count.
            await _slots.AddSlot();
        }
    }

    async Task<string?> UploadCustomizeSuit(string name)
    {
        var answer = await Store(name);
        // An answer that is Ok but carries no data counts as a failure here.
        if (answer is { Ok: true, data: { } outfit })
        {
            await _slots.GetCustomizeSuitCount();
            // Also marks the new outfit as selected, since it is what the avatar is wearing.
            ScrollPanel.AddCell(outfit);
            Say(LocaleKey.CustomizeSuitPanel_UploadCustomizeSuit_Toast);
        }
        else
        {
            Dialogs.Toast(answer.error, ToastSeconds);
        }

        // AskForName compares this code with OutfitNameRefused, so it is returned after failures
        // too.
        return answer.code;
    }

    /// <summary>
    /// Each step runs only if the one before succeeded: fetch, parse, dress. The mark moves last,
    /// so it stays on the former outfit when a piece cannot be had and CreatPresetString leaves the
    /// avatar unchanged.
    /// </summary>
    async Task Wear(long suitId)
    {
        var answer = await Http.GetUserSuitConfig(suitId);
        if (!answer.Ok) Dialogs.Toast(answer.error, ToastSeconds);
        else if (DataManager.ReadOutfit(answer.data) is not { } outfit) Dialogs.Toast(LumoNetError.SerializeFailed, ToastSeconds);
        else if (!await Pinch.CreatPresetString(outfit)) Dialogs.Toast(LumoNetError.ConnectionUnstable, ToastSeconds);
        else ScrollPanel.SetSelected(suitId);
    }

    void ShowMenu(CustomizeSuitSingleInstanced outfit)
    {
        string[] options =
        [
            Locale.GetText(LocaleKey.CustomizeSuitPanel_LongPressedAction_ShowPopupActionSheet),
            Locale.GetText(LocaleKey.CustomizeSuitPanel_LongPressedAction_ShowPopupActionSheet1),
        ];
        // The choice is an index into options, so the order there must match the branches here;
        // any other value does nothing.
        Dialogs.ShowPopupActionSheet(options, null, cancelButtonSpecialType: 1, callback: choice =>
        {
            if (choice == 0) Rename(outfit);
            else if (choice == 1) Delete(outfit).Forget();
        });
    }

    /// <summary>
    /// An empty name sends no request and answers null, which leaves the outfit as it is.
    /// </summary>
    void Rename(CustomizeSuitSingleInstanced outfit) => AskForName(
        LocaleKey.CustomizeSuitPanel_ShowUpdateCustomSuitNameDialog_ShowDialog2ButtonsWithCustomizeSuitInput,
        outfit.Name ?? "",
        async name => name == "" ? null : await Dialogs.WhileLoading(UpdateCustomSuitName(outfit, name)));

    async Task<string?> UpdateCustomSuitName(CustomizeSuitSingleInstanced outfit, string name)
    {
        var answer = await DataManager.Instance.Deliver(() => Http.UpdateCustomSuit(outfit.ID, name));
        if (answer.Ok)
        {
            // The name has to change before RefreshAtIndex, which measures the entry's height from
            // outfit.Name.
            outfit.UpdateData(new() { name = name });
            ScrollPanel.RefreshAtIndex(outfit);
        }

        Dialogs.Toast(answer.Ok ? answer.data : answer.error, ToastSeconds);
        return answer.code;
    }

    async Task Delete(CustomizeSuitSingleInstanced outfit)
    {
        // Asked outside WhileLoading, so that the loading state covers the requests and not the
        // user's thinking.
        if (!await Dialogs.Ask(LocaleKey.CustomizeSuitPanel_DeleteSuit_ShowDialog2Buttons)) return;
        await Dialogs.WhileLoading(DeleteSuit(outfit));
    }

    async Task DeleteSuit(CustomizeSuitSingleInstanced outfit)
    {
        var answer = await DataManager.Instance.Deliver(() => Http.DeleteCustomSuit(outfit.ID));
        // Fetched even when the delete failed, so the shown count follows the server either way;
        // the entry goes only on success.
        await _slots.GetCustomizeSuitCount();
        if (answer.Ok) ScrollPanel.DeleteCell(outfit);
        Dialogs.Toast(answer.Ok ? answer.data : answer.error, ToastSeconds);
    }
}
