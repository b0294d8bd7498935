namespace Lumo.App.Topic;

/// <summary>The screen around a list of topics and recent texts.</summary>
public interface ILocalDataHandler
{
    /// <summary>One was chosen.</summary>
    void DataHandler(VerticalItemData data);

    /// <summary>The recent ones are to be forgotten.</summary>
    void DeleteLocalSave();
}
