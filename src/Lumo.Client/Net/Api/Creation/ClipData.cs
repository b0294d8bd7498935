namespace Lumo.App.Data;

/// <summary>One clip of a motion combination. The field names are its stored form on the server.</summary>
public class ClipData
{
    public int m_clipIndex;
    public string? m_clipName;
    public string? m_clipAssetName;
    public float m_clipValue;
    public float m_clipLength;
    public float m_clipHeight = 110;

    /// <summary>Start and end of the part that is kept.</summary>
    public float m_clipLowCropValue, m_clipHightCropValue;

    public float m_cropClipRemainRatio = 1;
    public float m_cropClipRemainTime = 1;

    public ClipData()
    {
    }

    public ClipData(string clipName, float clipValue) : this(0, clipName, clipValue, 0)
    {
    }

    public ClipData(
        int clipIndex, string clipName, float clipValue, float clipLength, float clipLowCropValue = 0,
        float clipHightCropValue = 0)
    {
        (m_clipIndex, m_clipName, m_clipValue, m_clipLength) = (clipIndex, clipName, clipValue, clipLength);
        (m_clipLowCropValue, m_clipHightCropValue) = (clipLowCropValue, clipHightCropValue);
    }
}
