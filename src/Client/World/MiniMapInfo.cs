using System.Numerics;
using Common;

namespace Client;

/// <summary>The settings of the minimap for a match.</summary>
public sealed record MiniMapInfo
{
    /// <summary>The folder of the images, which are named after their maps.</summary>
    const string ImageFolder = "Map/";

    public bool myEnable = true;

    /// <summary>The width of the area that the image covers, in world units.</summary>
    public float myRealMapSize = 1;

    /// <summary>The world position of the image's lower left corner.</summary>
    public Vector3 myBottomLeftPos;
    public string myMiniMapImage = "";

    /// <summary>Enemies are shown if a friend is within this distance of them.</summary>
    public float myViewRange = 2.8f;

    public Vector2 myImageSize;

    /// <summary>Sets up the minimap for a map, as large as the available space allows. A map without an image has no minimap.</summary>
    public void InitFromMap(GameMap map, Vector2 maxSize)
    {
        myRealMapSize = map.Width;
        myBottomLeftPos = map.Min;
        myMiniMapImage = ImageFolder + map.Name;
        myImageSize = new Vector2(map.Width, map.Depth) * MathF.Min(maxSize.X / map.Width, maxSize.Y / map.Depth);
        myEnable &= ResourceManager.LoadTexture(myMiniMapImage) != null;
    }
}
