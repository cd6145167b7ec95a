using Common;

namespace Client;

/// <summary>
/// The circles on which the two sides start. A map names a colour for each side, but in a match, each player sees their own side in blue
/// and the other one in red, like the names and scores.
/// </summary>
static class StartCircle
{
    const string Blue = "start_blue", Red = "start_red";

    public static bool IsOn(MapTile? tile) => tile is { Model: [Blue or Red, ..] };

    /// <summary>The side on whose circles the player's team starts. In the bomb mode, the teams swap them together with their roles.</summary>
    static int OwnSide => (MeManager.MainGame as GameTeamC4)?.GetSpawnSide(MeManager.Faction) ?? MeManager.Faction;

    /// <summary>Whether the circle on a tile is blue for the local player.</summary>
    public static bool IsBlue(MapTile tile) => OwnSide >= 0 ? tile.Start == OwnSide : tile.Model[0] == Blue;

    public static string GetModel(MapTile tile) => IsBlue(tile) ? Blue : Red;
}
