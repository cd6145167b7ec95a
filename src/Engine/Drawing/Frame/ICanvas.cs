namespace Engine;

/// <summary>A layer of interface elements that paints itself over what a camera has drawn.</summary>
public interface ICanvas
{
    /// <summary>The camera after which it is painted; none for the screen itself, above all cameras.</summary>
    Camera? Camera { get; }

    /// <summary>Of the canvases of one camera, higher ones cover lower ones.</summary>
    int Order { get; }

    /// <summary>
    /// Paints all elements, in interface units from the lower left corner of the screen; on a camera that draws into a picture,
    /// in the picture's dots.
    /// </summary>
    void Paint(Painter painter);
}
