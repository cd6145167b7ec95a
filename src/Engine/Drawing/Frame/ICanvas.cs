namespace Engine;

/// <summary>A layer of UI elements that is painted over a camera's image.</summary>
public interface ICanvas
{
    /// <summary>The camera over whose image the canvas is painted; null for the screen itself, above all cameras.</summary>
    Camera? Camera { get; }

    /// <summary>Paint order among the canvases of one camera. Higher ones cover lower ones.</summary>
    int Order { get; }

    /// <summary>
    /// Paints all elements, in interface units from the lower left corner of the screen. If the camera draws into
    /// a texture, the units are the texture's pixels.
    /// </summary>
    void Paint(Painter painter);
}
