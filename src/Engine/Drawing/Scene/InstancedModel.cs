using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// A renderer that draws many instances of one model with a few draw calls. Its owner positions them. It casts no shadow.
/// </summary>
public sealed class InstancedModel : Renderer
{
    ModelPart[] parts = [];
    ModelData? partsModel;

    public ModelData? Model;

    /// <summary>In world space, regardless of this object's own position.</summary>
    public List<(Matrix4x4 Place, Colour Colour)> Instances { get; } = [];

    public override Bounds WorldBounds
    {
        get
        {
            if (Instances.Count == 0) return new(Obj.Position, Obj.Position);
            var bounds = new Bounds(Instances[0].Place.Translation, Instances[0].Place.Translation);
            var size = 0f;
            foreach (var (place, _) in Instances)
            {
                bounds = bounds.With(place.Translation);
                size = MathF.Max(size, new Vector3(place.M11, place.M12, place.M13).Length());
            }
            return bounds.Grow(size);
        }
    }

    internal override void Collect(CameraView view)
    {
        if (Model == null) return;
        if (partsModel != Model) (partsModel, parts) = (Model, Model.GetParts());
        foreach (var (mesh, part, material) in parts)
            foreach (var (place, colour) in Instances) view.Add(null, mesh, part, material, place, colour, SortingOrder);
    }
}
