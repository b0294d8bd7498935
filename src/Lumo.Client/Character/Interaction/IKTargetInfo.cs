namespace Lumo.Interaction;

/// <summary>A point of a thing or a partner that a hand, a foot or the body goes to.</summary>
public class IKTargetInfo
{
    /// <summary>Found or made when the data is read.</summary>
    [NonSerialized]
    public Node? target;

    /// <summary>Under which node it is made if the thing has none of its name.</summary>
    public string parentName = "";

    public Vector3 targetPosition, targetRotation, targetScale = Vector3.One;

    /// <summary>Seconds.</summary>
    public float smoothIn = 0.1f, smoothOut = 0.1f;
}

/// <summary>The points of one action, by name.</summary>
public class IKInfo
{
    public StringIKTargetInfoDictionary dicOpenIKTargets = [];
}

public class StringIKTargetInfoDictionary : PairMap<string, IKTargetInfo>;

/// <summary>By action.</summary>
public class StringIKInfoDictionary : PairMap<string, IKInfo>;
