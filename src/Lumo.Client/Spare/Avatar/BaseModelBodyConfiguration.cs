namespace Lumo.Character;

/// <summary>Names the rig and the shape tables of a base model.</summary>
public class BaseModelBodyConfiguration
{
    public Rig? avatar;
    public Node? baseRoot;
    public string? shapeParametersClassName, baseDataName, mappingDataName, limitDataName;
}
