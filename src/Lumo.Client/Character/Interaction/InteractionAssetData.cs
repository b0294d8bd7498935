using Lumo.App.Config;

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

    /// <summary>What one person does alone. Hands that meet need the clip of their own body.</summary>
    public AnimClip? SingleClip(BodyType? body) =>
        GetAnimationClips(AnimationType.single_action, body, sends: true).Clips.FirstOrDefault();

    /// <summary>The clips in their order, and the text that says where they lay hands and feet.</summary>
    /// <param name="type">What is played.</param>
    /// <param name="body">A body without clips of its own, or none, gets the general ones.</param>
    /// <param name="sends">Of two people, the one who has asked.</param>
    public (List<AnimClip> Clips, string Places) GetAnimationClips(AnimationType type, BodyType? body, bool sends)
    {
        var (general, woman, man) =
            type is AnimationType.single_action or AnimationType.single_stateful_action
                ? (singleGeneralAnimationClips, singleWomanAnimationClips, singleManAnimationClips)
                : sends ? (senderGeneralAnimationClips, senderWomanAnimationClips, senderManAnimationClips)
                : (receiverGeneralAnimationclips, receiverWomanAnimationClips, receiverManAnimationClips);
        return body switch
        {
            BodyType.HumanFemale when woman.Count > 0 => (woman, womanIKTargtInfos),
            BodyType.HumanMale when man.Count > 0 => (man, manIkTargtInfos),
            _ => (general, ikTargtInfos),
        };
    }
}
