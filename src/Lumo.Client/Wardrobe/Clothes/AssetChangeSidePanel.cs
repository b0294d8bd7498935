using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>A list of parts of which one is worn, and the way to that one's colours.</summary>
public class AssetChangeSidePanel : Component
{
    static readonly string[] HairLists = ["hair_front", "hair_side", "hair_back", "hair_over"];

    public StringPropertyScrollController stringPropertyScrollController;
    public AssetPropertyCustomizeButton customizeButton;

    /// <summary>The button with the lines around it. Hair has its own editor.</summary>
    public SceneObject colours;

    AssetChangePanelData _choice = new();

    /// <summary>What the avatar wears; the choice is ahead of it while a part loads.</summary>
    string _worn = "";

    public string ListName => _choice.clothesType;

    /// <param name="choice">Keeps what is chosen, for the cell that it came from.</param>
    public void Init(AssetChangePanelData choice)
    {
        (_choice, _worn) = (choice, choice.currentSelection);
        var ofHair = Array.Exists(HairLists, choice.clothesType.Contains);
        colours.Active = !ofHair;
        stringPropertyScrollController.ShowGenderIcon(!ofHair);
        stringPropertyScrollController.Chosen = asset => Choose(asset.assetName ?? "").Forget();
        stringPropertyScrollController.SetData(choice.clothesType, choice.haveNoneSelection, choice.haveDisplayname);
        ShowChoice();
    }

    async Task Choose(string name)
    {
        if (name == _choice.currentSelection) return;
        _choice.currentSelection = name;
        stringPropertyScrollController.SetSelected(name);
        if (name == "") TakeOff();
        else await PutOn(name);
        ShowChoice();
    }

    void TakeOff()
    {
        _choice.characterAssetController.RemoveAsset(_worn);
        Take("", null);
    }

    async Task PutOn(string name)
    {
        var part = (await _choice.characterAssetController.ChangeOrAddAsset(name))?.newAssetInfo;
        if (part) Take(name, part);
        else _choice.currentSelection = _worn;
    }

    void Take(string name, CharacterAssetInfoBase? part)
    {
        (_worn, _choice.assetInfo) = (name, part);
        _choice.characterAssetController.configChanged = true;
        _choice.callback?.Invoke(part);
    }

    void ShowChoice()
    {
        stringPropertyScrollController.SetSelected(_choice.currentSelection);
        customizeButton.InitAssetProperty(_choice.assetInfo, _choice.clothesType);
    }
}
