namespace Lumo.Character;

public partial class FaceDriver
{
    public class Expression
    {
        public string name = "";

        /// <summary>It moves irises instead of blend shapes.</summary>
        public bool isEye;

        public List<BakedMesh> meshes = [];
        public List<StaticMesh> staticMeshes = [];

        /// <summary>Normally 0 to 1.</summary>
        public float value;

        /// <summary>From value to amount; none is the straight line from (0, 0) to (1, 1).</summary>
        public Curve? scale;

        /// <summary>The same entry with a value of its own.</summary>
        internal Expression Twin() => (Expression)MemberwiseClone();
    }

    public class BakedMesh
    {
        /// <summary>Into <see cref="HeadMeshes"/>.</summary>
        public int index;

        public List<BlendShape> blendShapes = [];

        public class BlendShape
        {
            public int index;
            public float blendShapeScale = 1;

            /// <summary>From scaled amount to weight; none is the straight line from (0, 0) to (1, 100).</summary>
            public Curve? curve;

            internal float Weight(float amount) =>
                curve?.At(amount * blendShapeScale) ?? Maths.Clamp01(amount * blendShapeScale) * 100;
        }
    }

    /// <summary>Moves one iris along one axis: sideways, or if that share is 0, up and down.</summary>
    public class StaticMesh
    {
        /// <summary>Into <see cref="EyeMeshes"/>.</summary>
        public int index;

        public float uWeight, vWeight;
    }
}
