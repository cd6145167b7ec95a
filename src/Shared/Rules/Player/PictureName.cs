using System.Globalization;
using System.Text.RegularExpressions;

namespace Common;

/// <summary>
/// The names under which players' pictures are stored: server, version, player, kind and time, as in
/// "remote_1_0v1_48213_1_260802153000.png". Other players' clients load pictures by such names, so nobody takes one of another form.
/// </summary>
public static partial class PictureName
{
    public static string Make(int server, string version, int playerId, ImageType type, DateTimeOffset time) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"remote_{server}_{version.Replace('.', 'v')}_{playerId}_{(int)type}_{time:yyMMddHHmmss}.png");

    public static bool IsValid(string name) => OwnerOf(name) != null;

    /// <summary>Whose picture bears a name; none if it isn't the name of a picture.</summary>
    public static int? OwnerOf(string name) => ParseGroup(name, 1);

    /// <summary>What kind of picture bears a name; none if it isn't the name of a picture.</summary>
    public static ImageType? TypeOf(string name) => (ImageType?)ParseGroup(name, 2);

    /// <param name="group">Which of the numbers that <see cref="NamePattern"/> has in brackets.</param>
    static int? ParseGroup(string name, int group)
    {
        var match = NamePattern().Match(name);
        return match.Success ? int.Parse(match.Groups[group].Value) : null;
    }

    [GeneratedRegex(@"\Aremote_-?[0-9]{1,9}_[0-9A-Za-z-]{0,30}_([0-9]{1,9})_([01])_[0-9]{12}\.png\z")]
    private static partial Regex NamePattern();
}
