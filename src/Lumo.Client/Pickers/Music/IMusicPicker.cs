namespace Lumo.App.CreatePanel;

/// <summary>A picker whose list offers pieces of music to be used.</summary>
interface IMusicPicker
{
    /// <summary>The title of the piece in use; empty for none.</summary>
    string Used { get; }

    Task Use(CreateAMD_CommonData piece);
}
