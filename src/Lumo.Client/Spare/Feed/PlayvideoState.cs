namespace Lumo.App.UI;

/// <summary>What a <see cref="FollowingCell"/> shows of its film.</summary>
public enum PlayvideoState { play, noPlay, load, pause, stop }
