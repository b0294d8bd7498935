namespace Lumo;

/// <summary>A view that stays where the scene has put it.</summary>
public class DefaultCamHelper : CameraHelperBase;
