namespace Lumo.Unbuilt;

/// <summary>The screens that shape and dress an avatar.</summary>
static class AvatarEditor
{
    /// <summary>For clearing `PinchDataManager.isOpenNormalGenderToggle`.</summary>
    public static void CloseNormalGenderToggle()
    {
    }
}
