namespace Lumo;

/// <summary>Where uploads go and where stored pictures and videos are served from.</summary>
public class StartUpMetaInfo
{
    public string ossEndPoint = "", imageBucket = "", videoBucket = "", assetBucket = "", imageCdn = "", videoCdn = "", assetCdn = "";
}
