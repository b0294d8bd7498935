namespace Lumo;

/// <summary>Frames the avatar and takes no gestures.</summary>
public class MainCamHelper : FramingCamHelper;
