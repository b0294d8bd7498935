namespace Tool;

[Flags]
public enum TransitionTypeEnum
{
    colorChange = 2,
    scaleChange = 4,
    fontSizeChange = 8,
    fontTypeChange = 16,
    graphicPosChange = 32,
    all = colorChange | scaleChange | fontSizeChange | fontTypeChange | graphicPosChange
}

/// <summary>What a <see cref="ToggleController"/> changes of one graphic, and in how many seconds.</summary>
[Serializable]
public class TransitionOption
{
    public TransitionTypeEnum transitionTypeEnum;
    public Graphic graphic;
    public Color onColor, offColor;
    public Vector3 onScale = Vector3.One, offScale = Vector3.One;
    public float onSize, offSize;
    public Font? onFont, offFont, onFontAsset, offFontAsset;
    public RectNode graphicOnPosition, graphicOffPosition;
    public bool enableOffPostion;
    public float colorChangeTime, scaleChangeTime, SizeChangeTime, graphicPositionChangeTime;
}
