namespace Lumo.App.Command;

/// <summary>The stage: what stands on it, how it is filmed and what is heard.</summary>
static class StageCommands
{
    public static LumoCommand[] All() =>
    [
        new ExchangeBackground("asset_bg", 2),
        new ExchangeCameraAction("asset_camera", 1),
        new ExchangeParticle("asset_particle", 1),
        new ExchangeFilter("asset_filter", 1),
        new ExchangeSticker("asset_sticker", 1),
        new ExchangeMusic("asset_music_change", 1),
        new UseMusic("asset_music_use", 2),
        new Command_GetSceneInfo("scene", 0),
        new Command_GetCameraInfo("camerainfo", 0),
        new ExChangeCamera("camera", 1)
    ];
}
