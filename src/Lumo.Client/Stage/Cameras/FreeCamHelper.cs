namespace Lumo;

/// <summary>The view that the selfie controllers move.</summary>
public class FreeCamHelper : CameraHelperBase;
