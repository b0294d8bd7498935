namespace Lumo;

/// <summary>The smallest record to try storing with.</summary>
[Serializable]
public class MyClass
{
    public int i;
    public string str = "";
}
