namespace Lumo;

/// <summary>The smallest component that a scene can name.</summary>
public class NewBehaviourScript : Component;

/// <summary>The smallest record to try storing with.</summary>
[Serializable]
public class MyClass
{
    public int i;
    public string str = "";
}
