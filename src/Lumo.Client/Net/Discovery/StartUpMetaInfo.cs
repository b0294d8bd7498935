namespace Lumo;

/// <summary>Where uploads go and where stored pictures and videos are served from.</summary>
public class StartUpMetaInfo
{
    public string ossEndPoint = "";
    public string imageBucket = "", videoBucket = "", assetBucket = "";
    public string imageCdn = "", videoCdn = "", assetCdn = "";
}
