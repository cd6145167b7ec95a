/*
 * Submits each mesh part of one model once per entry in Places, with materials cached until the
 * model changes; bounds are recomputed from Places on every read.
 */
using System.Numerics;
using Base;

namespace Engine;

/// <summary>Draws one model at many places with a few calls. Its owner says where; it throws no shadow.</summary>
public sealed class ManyModels : Renderer
{
    Material[] looks = [];
    ModelData? looksOf;

    public ModelData? Model;

    /// <summary>In the world, whatever the own object's place.</summary>
    public List<(Matrix4x4 Place, Colour Colour)> Places { get; } = [];

    public override Bounds WorldBounds
    {
        get
        {
            if (Places.Count == 0) return new(Obj.Position, Obj.Position);
            var bounds = new Bounds(Places[0].Place.Translation, Places[0].Place.Translation);
            var size = 0f;
            // Compares squared lengths of the x axis, so one root at the end is enough: a scale of
            // 3 gives 9, then Grow(3).
            foreach (var (place, _) in Places) (bounds, size) = (bounds.With(place.Translation), MathF.Max(size, place.M11 * place.M11 + place.M12 * place.M12 + place.M13 * place.M13));
            return bounds.Grow(MathF.Sqrt(size));
        }
    }

    internal override void Collect(CameraView view)
    {
        if (Model == null) return;
        // Flattened by node, then by part; the loops below must walk in the same order.
        if (looksOf != Model) (looksOf, looks) = (Model, [.. Model.Nodes.SelectMany(node => node.Mesh?.Parts ?? []).Select(part => Engine.Material.OfModel(part.Material))]);
        // Runs on across nodes: after a first node with 2 parts, the next node's part 0 uses
        // looks[2].
        var look = 0;
        foreach (var node in Model.Nodes)
            for (var part = 0; part < (node.Mesh?.Parts.Length ?? 0); part++, look++)
                foreach (var (place, colour) in Places) view.Add(null, node.Mesh!, part, looks[look], place, colour, SortingOrder);
    }
}
