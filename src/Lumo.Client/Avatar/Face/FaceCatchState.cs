namespace Lumo;

/// <summary>
/// What face capture does for an avatar: nothing, following the face, recording it, or playing the record.
/// </summary>
public enum FaceCatchState { none, usually, produce, preview }
