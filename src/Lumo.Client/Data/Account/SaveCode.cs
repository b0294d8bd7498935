namespace Lumo.App.Data;

/// <summary>How the save of an avatar ends. With a negative code nothing has changed.</summary>
public static class SaveCode
{
    public const int Saved = 0;
    public const int SavedWithoutPictures = 1;
    public const int Failed = -1;

    /// <summary>The avatar wears something that the user does not own.</summary>
    public const int PartNotOwned = -2;

    /// <summary>The server cannot read the text, or it is too large.</summary>
    public const int BodyRejected = -3;

    /// <summary>The server's disk is full.</summary>
    public const int NoRoom = -4;

    public const int Busy = -1000;
    public const int EmptyBody = -1001;
    public const int NoPicturePath = -1002;
    public const int NoPictureFile = -1003;
    public const int NoCurrentBody = -1099;
}
