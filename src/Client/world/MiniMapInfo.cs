using System.Numerics;

namespace Client;

/// <summary>How a match scene shows on the mini map.</summary>
public sealed record MiniMapInfo
{
    public bool myEnable;
    public float myRealMapSize;
    public Vector3 myBottomLeftPos;
    public string myMiniMapImage = "";

    /// <summary>How near a friend must stand to an enemy for the enemy to show.</summary>
    public float myViewRange;

    public Vector2 myImageSize;
    public Vector3 myImagePos;
}
