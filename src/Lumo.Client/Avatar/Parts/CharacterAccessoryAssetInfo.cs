namespace Lumo.Character;

public class CharacterAccessoryAssetInfo : CharacterAssetInfoBase
{
    public AccessoryType accessoryType;
    public TransformOverride[] transformOverrides = [];

    /// <summary>Its local placement on a body or head whose name contains <see cref="baseModelName"/>.</summary>
    public class TransformOverride
    {
        public string baseModelName = "";
        public Vector3 position;

        /// <summary>Degrees.</summary>
        public Vector3 rotation;

        public Vector3 scale = Vector3.One;
    }
}
