/*
 * Names the kinds that an asset's loadingType holds as plain numbers, counted from 0 in this
 * order.
 */
namespace Lumo.App.Produce;

/// <summary>What an asset changes.</summary>
public enum AssetInfluenceType
{
    Background, Actions, Camera, EffectParticle, EffectFilter, EffectFont, EffectImage, Music, MusicLocal,
    BackgroundScene
}
