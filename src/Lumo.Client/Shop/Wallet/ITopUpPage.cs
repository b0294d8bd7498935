namespace Lumo.App.Panel;

/// <summary>A page that sells diamonds. It stays open while something is being bought on it.</summary>
public interface ITopUpPage
{
    void SetCanPopPanel(bool canPop);

    /// <summary>Lists anew what is on sale.</summary>
    void RefreshPanel();
}
