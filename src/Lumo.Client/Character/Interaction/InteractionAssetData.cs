namespace Lumo.Interaction;

public enum AnimationType
{
    single_action,
    multiple_action,
    single_stateful_action,
    hold_hand_action,
    add_friend_action,
    none,
}

/// <summary>What the bundle of an action holds: its clips by role and body, and the icons of its way point.</summary>
public class InteractionAssetData : DataAsset
{
    public bool footIK;
    public List<AnimClip> singleManAnimationClips = [], singleWomanAnimationClips = [];
    public List<AnimClip> singleGeneralAnimationClips = [];
    public List<AnimClip> senderManAnimationClips = [], senderWomanAnimationClips = [];
    public List<AnimClip> senderGeneralAnimationClips = [];
    public List<AnimClip> receiverManAnimationClips = [], receiverWomanAnimationClips = [];
    public List<AnimClip> receiverGeneralAnimationclips = [];
    public AnimationType animationType;
    public Sprite? onScreenImage, offScreenImage;
    public List<Sprite> otherImages = [];
    public Vector2 offsetValue;
    public string ikTargtInfos = "", manIkTargtInfos = "", womanIKTargtInfos = "";
}
