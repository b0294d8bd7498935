namespace Lumo.App.CreatePanel;

/// <summary>The kinds of things to shoot with, as links, openers and catalogues name them.</summary>
public enum ProduceOptionType { background = 1, actions, camera, effect, music }
