namespace Lumo;

/// <summary>How a picture of an avatar is framed.</summary>
public enum PhotoType { Whole, WholeWhite, WholeRender, Half, Head, ClothesSuit }
