using Lumo.Character;

namespace Lumo.App.Login;

/// <summary>Calls from the figure chooser into classes that do not exist yet. Each goes when its class comes.</summary>
static class PendingSignIn
{
    /// <summary>For turning off the avatar editor's `isOpenNormalGenderToggle`.</summary>
    public static void ResetGenderToggle()
    {
    }

    /// <summary>For `LumoCharaCon.UpdateHeadAndBodyMesh`.</summary>
    public static void UpdateHeadAndBodyMesh(LumoCharaCon avatar) => _ = avatar;
}
