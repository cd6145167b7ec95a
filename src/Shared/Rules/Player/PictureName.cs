using System.Globalization;
using System.Text.RegularExpressions;

namespace Common;

/// <summary>
/// The file names of players' images, made of server, version, player, type and time, such as "remote_1_0v1_48213_1_260802153000.png".
/// Other players' clients load images by these names, so all other names are rejected.
/// </summary>
public static partial class PictureName
{
    public static string Create(int server, string version, int playerId, ImageType type, DateTimeOffset time) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"remote_{server}_{version.Replace('.', 'v')}_{playerId}_{(int)type}_{time:yyMMddHHmmss}.png");

    public static bool IsValid(string name) => GetOwnerId(name) != null;

    /// <summary>Returns the id of the player who owns an image, or null if the name is invalid.</summary>
    public static int? GetOwnerId(string name) => ParseGroup(name, 1);

    /// <summary>Returns the type of an image, or null if the name is invalid.</summary>
    public static ImageType? GetImageType(string name) => (ImageType?)ParseGroup(name, 2);

    /// <param name="group">The number of a capture group in <see cref="NamePattern"/>.</param>
    static int? ParseGroup(string name, int group)
    {
        var match = NamePattern().Match(name);
        return match.Success ? int.Parse(match.Groups[group].Value) : null;
    }

    [GeneratedRegex(@"\Aremote_-?[0-9]{1,9}_[0-9A-Za-z-]{0,30}_([0-9]{1,9})_([01])_[0-9]{12}\.png\z")]
    private static partial Regex NamePattern();
}
