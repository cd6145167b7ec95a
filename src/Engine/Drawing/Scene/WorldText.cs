using System.Numerics;
using Base;

namespace Engine;

/// <summary>Text in the world, flat in its object's x-y plane, with centred lines.</summary>
public sealed class WorldText : Renderer, IWorldPaintable
{
    public string Content = "";
    public Font? Font;

    /// <summary>The text size in the world.</summary>
    public float Size = 0.4f;
    public Colour Colour = Colour.White;

    /// <summary>The width of the whole stroke around the glyphs, as a fraction of their size. Half of it lies outside them.</summary>
    public float Outline;
    public Colour OutlineColour = new(.16f, .12f, .31f);

    /// <summary>Whether the text faces the camera.</summary>
    public bool FaceCamera;

    Font? EffectiveFont => Font ?? Resources.Find<Font>("display");

    public override Bounds WorldBounds
    {
        get
        {
            var reach = new Vector3(MathF.Max(Content.Length, 1) * Size / 2, Size, FaceCamera ? Size : 0);
            return new Bounds(-reach, reach).Transform(Obj.Matrix);
        }
    }

    internal override void Collect(CameraView view)
    {
        if (Content.Length > 0 && EffectiveFont != null) view.Add(this, Obj.Position, SortingOrder);
    }

    void IWorldPaintable.Paint(Painter painter, CameraView view)
    {
        var font = EffectiveFont!;
        painter.Transform = FaceCamera ? GetFacingMatrix(view.Camera) : Obj.Matrix;
        painter.Material = SharedMaterial;
        var text = Content.AsSpan();
        var lines = text.Count('\n') + 1;
        var y = font.LineHeight(Size) * lines / 2 - font.Ascent(Size);
        foreach (var range in text.Split('\n'))
        {
            var line = text[range];
            var start = new Vector2(-font.Width(line, Size) / 2, y);
            if (Outline > 0) painter.DrawGlyphs(font, line, Size, start, OutlineColour, Outline * Size / 2);
            painter.DrawGlyphs(font, line, Size, start, Colour);
            y -= font.LineHeight(Size);
        }
    }

    /// <summary>Returns the object's matrix with the rotation of the camera.</summary>
    Matrix4x4 GetFacingMatrix(Camera camera)
    {
        var rotatedAndScaled = Matrix4x4.CreateScale(Obj.WorldScale) * Matrix4x4.CreateFromQuaternion(camera.Obj.Rotation);
        return rotatedAndScaled * Matrix4x4.CreateTranslation(Obj.Position);
    }
}
