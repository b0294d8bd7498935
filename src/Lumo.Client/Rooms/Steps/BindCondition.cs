namespace Lumo.App;

/// <summary>
/// Whether this way was the last one taken from a step to the next. Both ends hold the same record, which is how the
/// next step finds back.
/// </summary>
public class BindCondition
{
    public bool conditionOK;
}
