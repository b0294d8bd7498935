namespace Lumo.App.Panel;

/// <summary>What an entry of a panel list makes.</summary>
public enum PinchCellType
{
    normalSlider,
    shaderSlider,
    assetButton,
    patternButton,
    toggleButton,
    colorButton,
    unKnow,
    titleText,
    spaceBox,
    normalToggle,
}
