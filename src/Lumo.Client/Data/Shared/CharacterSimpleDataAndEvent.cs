using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>What the popup about a person in the world is opened with.</summary>
public class CharacterSimpleDataAndEvent
{
    /// <summary>Who is selected; none while nobody is.</summary>
    public UserDataSingleInstanced? userDataSingleInstanced;

    public ProduceAssetPanelData data = new();
}
