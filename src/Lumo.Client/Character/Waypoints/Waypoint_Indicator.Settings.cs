namespace Lumo.World;

public enum textAlignValue { Left, Center, Right }

// What templates set. Distances are metres, sizes and offsets virtual pixels, rotations degrees.
public partial class Waypoint_Indicator
{
    /// <summary>Replaces the words of those that are dynamic.</summary>
    public static string description = "";

    /// <summary>Where marks are drawn, and from where distances are measured.</summary>
    public string canvas_tag_name = "TrackRoot", camera_tag_name = "MainCamera", distCalTargetTag = "MainCamera";

    /// <summary>Distances are measured over the ground from the own avatar instead.</summary>
    public bool enablePlayer2Target;

    /// <summary>The mark itself, and a pointer in the middle of the screen.</summary>
    public bool enableStandardTracking, enableCenteredTracking;

    /// <summary>Takes taps.</summary>
    public bool raycastTarget;

    /// <summary>A frame for the mark; without it an empty one is made.</summary>
    public SceneObject? trackPrefab;

    public bool showBoundaryBox;
    public Color boundaryBoxColor = new(1, 1, 0.4f);
    public Vector2 parentSize = new(75, 75);
    public float displayRangeMin, displayRangeMax = 50;

    /// <summary>What the controller of the template below shows: an icon, and a picture or none behind it.</summary>
    public Sprite? trackIcon;

    public Texture? trackIconBackground;

    // A plain icon with two grounds
    public bool enableSprite, enableBGSprite, offScreenSpriteRotates;
    public int spriteDepth;
    public Sprite? onScreenSprite, onScreenBG1Sprite, onScreenBG2Sprite, offScreenSprite;
    public Color onScreenSpriteColor = Color.White, offScreenSpriteColor = Color.White;
    public float onScreenSpriteSize = 1, offScreenSpriteSize = 1, onScreenSpriteRotation, offScreenSpriteRotation;
    public Vector2 onScreenSpriteOffset, offScreenSpriteOffset;
    public bool onScreenSpriteFadeWithRange, onScreenSpriteScaleWithRange, reverseOnScreenSpriteScaleWithRange;
    public bool offScreenSpriteFadeWithRange, offScreenScaleWithRange, reverseOffScreenSpriteScaleWithRange;
    public bool onScreenSpriteHide, offScreenSpriteHide;

    // A template of the interface
    public bool enableGameObject, offScreenObjectRotates;
    public int gameObjectDepth;
    public SceneObject? onScreenGameObject, offScreenGameObject;
    public Color onScreenGameObjectColor = Color.White, offScreenGameObjectColor = Color.White;
    public float onScreenGameObjectSize = 1, offScreenGameObjectSize = 1;
    public float onScreenGameObjectRotation, offScreenGameObjectRotation;
    public Vector2 onScreenGameObjectOffset, offScreenGameObjectOffset;
    public bool onScreenGameObjectFadeWithRange, onScreenGameObjectFadeWithRangeEnd;
    public bool onScreenGameObjectScaleWithRange, reverseOnScreenGameObjectScaleWithRange;
    public bool offScreenGameObjectFadeWithRange;
    public bool offScreenGameObjectScaleWithRange, reverseOffScreenGameObjectScaleWithRange;
    public bool onScreenGameObjectHide, offScreenGameObjectHide;

    // Words and the distance
    public bool enableText, isDynamic;
    public int textDepth;
    public string textDescription = "Hello!", distIncrement = "m";
    public Font? textFont;
    public float textSize = 15, textLineSpacing = 20;
    public Color textColor = Color.Black;
    public textAlignValue textAlign = textAlignValue.Center;
    public Vector2 edgeDetectOffset, onScreenTextOffset, offScreenTextOffset;
    public bool onScreenSpriteHideDesc, onScreenSpriteHideDist, offScreenSpriteHideDesc, offScreenSpriteHideDist;

    // The pointer in the middle: a bar with an icon or a template at its end
    public bool showDiameter, raycastTargetCentered;
    public Color diameterColor = Color.Black;
    public float diameterSize = 50, onScreenCenteredRangeMin, onScreenCenteredRangeMax = 50;
    public bool enableCenteredSprite, enableCenteredPrefab;
    public int onScreenCenteredSpriteDepth, onScreenCenteredPrefabDepth;
    public Sprite? onScreenCenteredSprite;
    public SceneObject? onScreenCenteredPrefab;
    public Color onScreenCenteredSpriteColor = Color.White, onScreenCenteredPrefabColor = Color.White;
    public float onScreenCenteredSpriteSize = 1, onScreenCenteredPrefabSize = 1;
    public float onScreenCenteredSpriteRotation, onScreenCenteredPrefabRotation;
    public bool onScreenSpriteCenteredFadeWithRange, onScreenSpriteCenteredScaleWithRange;
    public bool onScreenSpriteCenteredScaleReverse, hideOnScreenCenteredSprite, hideOffScreenCenteredSprite;
    public bool onScreenPrefabCenteredFadeWithRange, onScreenPrefabCenteredScaleWithRange;
    public bool onScreenPrefabCenteredScaleReverse, hideOnScreenCenteredPrefab, hideOffScreenCenteredPrefab;

    float? _pulse;
    bool _terminates;

    /// <summary>A tap on the icon.</summary>
    public Action? spriteIndicatorButtonCallBack { get; set; }

    internal WaypointLook SpriteLook => OnScreen
        ? new(onScreenSpriteColor, onScreenSpriteSize, onScreenSpriteOffset, onScreenSpriteRotation,
            onScreenSpriteFadeWithRange, onScreenSpriteScaleWithRange, reverseOnScreenSpriteScaleWithRange,
            onScreenSpriteHide)
        : new(offScreenSpriteColor, offScreenSpriteSize, offScreenSpriteOffset,
            offScreenSpriteRotation + (offScreenSpriteRotates ? Edge.Angle : 0),
            offScreenSpriteFadeWithRange, offScreenScaleWithRange, reverseOffScreenSpriteScaleWithRange,
            offScreenSpriteHide);

    internal WaypointLook ObjectLook => OnScreen
        ? new(onScreenGameObjectColor, onScreenGameObjectSize, onScreenGameObjectOffset, onScreenGameObjectRotation,
            onScreenGameObjectFadeWithRange, onScreenGameObjectScaleWithRange,
            reverseOnScreenGameObjectScaleWithRange, onScreenGameObjectHide)
        {
            FadesAtEnd = onScreenGameObjectFadeWithRangeEnd
        }
        : new(offScreenGameObjectColor, offScreenGameObjectSize, offScreenGameObjectOffset,
            offScreenGameObjectRotation + (offScreenObjectRotates ? Edge.Angle : 0),
            offScreenGameObjectFadeWithRange, offScreenGameObjectScaleWithRange,
            reverseOffScreenGameObjectScaleWithRange, offScreenGameObjectHide);

    /// <param name="sprite">Of the icon at the end of the pointer, else of the template there.</param>
    internal WaypointLook CenteredLook(bool sprite, bool onScreen) => sprite
        ? new(onScreenCenteredSpriteColor, onScreenCenteredSpriteSize, new(0, diameterSize / 2),
            onScreenCenteredSpriteRotation, onScreenSpriteCenteredFadeWithRange,
            onScreenSpriteCenteredScaleWithRange, onScreenSpriteCenteredScaleReverse,
            onScreen ? hideOnScreenCenteredSprite : hideOffScreenCenteredSprite)
        : new(onScreenCenteredPrefabColor, onScreenCenteredPrefabSize, new(0, diameterSize / 2),
            onScreenCenteredPrefabRotation, onScreenPrefabCenteredFadeWithRange,
            onScreenPrefabCenteredScaleWithRange, onScreenPrefabCenteredScaleReverse,
            onScreen ? hideOnScreenCenteredPrefab : hideOffScreenCenteredPrefab);
}
