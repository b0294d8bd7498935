namespace Lumo.App.Team;

/// <summary>The places of a team.</summary>
public class TeamatePrefabGroup : Component
{
    public TeamatePrefab[] teamatePrefabs = [];

    readonly WebTextureLoader _pictures = new(16);

    /// <summary>More members than places are not shown.</summary>
    public void SetData(List<Teamate> members)
    {
        for (var i = 0; i < teamatePrefabs.Length; i++) teamatePrefabs[i].SetData(members.ElementAtOrDefault(i), _pictures);
    }

    protected override void OnDestroyed() => _pictures.CleanCache();
}
