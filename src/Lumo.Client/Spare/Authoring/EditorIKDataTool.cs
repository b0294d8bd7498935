using Lumo.Interaction;

namespace Lumo;

/// <summary>Holds the clips and touched points of an action while an author puts them together.</summary>
public class EditorIKDataTool : Component
{
    public string iKBindsDataNameType = "";
    public List<AnimClip> singleManAnimationClips = [], singleWomanAnimationClips = [], singleGeneralAnimationClips = [];
    public List<AnimClip> senderManAnimationClips = [], senderWomanAnimationClips = [];
    public List<AnimClip> receiverManAnimationClips = [], receiverWomanAnimationClips = [];
    public List<AnimClip> senderGeneralAnimationClips = [], receiverGeneralAnimationclips = [];
    public Sprite? onScreenImage, offScreenImage;
    public List<Sprite> otherImages = [];
    public Vector2 offsetValue;
    public StringIKInfoDictionary dicAllIKInfos = [];

    /// <summary>Takes the lists in the order of the fields.</summary>
    public void InitAnimationInitData(
        List<AnimClip> singleMan, List<AnimClip> singleWoman, List<AnimClip> singleGeneral,
        List<AnimClip> senderMan, List<AnimClip> senderWoman, List<AnimClip> receiverMan, List<AnimClip> receiverWoman,
        List<AnimClip> senderGeneral, List<AnimClip> receiverGeneral)
    {
        (singleManAnimationClips, singleWomanAnimationClips, singleGeneralAnimationClips) =
            (singleMan, singleWoman, singleGeneral);
        (senderManAnimationClips, senderWomanAnimationClips) = (senderMan, senderWoman);
        (receiverManAnimationClips, receiverWomanAnimationClips) = (receiverMan, receiverWoman);
        (senderGeneralAnimationClips, receiverGeneralAnimationclips) = (senderGeneral, receiverGeneral);
    }

    public void ClearAllListAnimations() => InitAnimationInitData([], [], [], [], [], [], [], [], []);
}
