namespace Lumo;

/// <summary>The badge beside a friend's name: how close the friendship is.</summary>
public class Intimacy : Component
{
    public Image imgLevel;

    /// <summary>Beginning with level 1.</summary>
    public Sprite[] levelSprite = [];

    public void Init()
    {
        if (!imgLevel) imgLevel = Node.Find("imgLevel")!.Get<Image>()!;
    }

    /// <summary>Without a picture for that level it stays as it is.</summary>
    public void SetIntimacy(int level)
    {
        var picture = levelSprite.ElementAtOrDefault(level - 1);
        if (picture) imgLevel.Sprite = picture;
        else EngineLog.Error($"There is no badge for friendship level {level}.", this);
    }
}
