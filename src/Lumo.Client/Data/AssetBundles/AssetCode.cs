namespace Lumo.AssetBundles;

/// <summary>
/// How loads, downloads and freshness checks end. A positive code is the HTTP status that the content host answered.
/// </summary>
public static class AssetCode
{
    public const int Ok = 0;
    public const int Canceled = -100;

    // Loads. They also pass on the codes of the download and of the check.
    public const int EmptyName = -2001;
    public const int NotOpened = -2004;
    public const int WrongType = -2005;
    public const int NoStream = -2006;
    public const int NotAnObject = -3000;

    public static class Download
    {
        public const int NetworkError = -1;
        public const int Incomplete = -2;
        public const int NoAddress = -3;

        /// <summary>This device cannot write the file.</summary>
        public const int NotStored = -10;
    }

    public static class Check
    {
        public const int Stale = -1;
        public const int NoBundle = -4;
        public const int MissingInput = -5;
        public const int NetworkError = -6;
        public const int BadReply = -7;
        public const int Unreadable = -99;
    }

    /// <summary>The answers of <see cref="AssetManager.CheckAsset"/> besides <see cref="Ok"/>.</summary>
    public static class State
    {
        public const int NoCopy = -1;
        public const int NeedsDownload = -2;
        public const int CheckFailed = -3;
    }
}
