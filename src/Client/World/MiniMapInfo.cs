using System.Numerics;
using Common;

namespace Client;

/// <summary>How a match shows on the mini map.</summary>
public sealed record MiniMapInfo
{
    /// <summary>The folder of the pictures, which bear the names of their maps.</summary>
    const string ImageFolder = "Map/";

    public bool myEnable = true;

    /// <summary>How much of the world the picture's width covers.</summary>
    public float myRealMapSize = 1;

    /// <summary>The point of the world at the picture's lower left.</summary>
    public Vector3 myBottomLeftPos;
    public string myMiniMapImage = "";

    /// <summary>How near a friend must stand to an enemy for the enemy to show.</summary>
    public float myViewRange = 2.8f;

    public Vector2 myImageSize;

    /// <summary>Takes all from the map itself, as large as there is room. A map without a picture isn't shown.</summary>
    public void InitFromMap(GameMap map, Vector2 room)
    {
        myRealMapSize = map.Width;
        myBottomLeftPos = map.Min;
        myMiniMapImage = ImageFolder + map.Name;
        myImageSize = new Vector2(map.Width, map.Depth) * MathF.Min(room.X / map.Width, room.Y / map.Depth);
        myEnable &= ResourceManager.LoadTexture(myMiniMapImage) != null;
    }
}
