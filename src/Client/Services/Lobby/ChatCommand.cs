using System.Text.RegularExpressions;
using Base;
using Engine;

namespace Client;

public enum ChatOperation { None, EnterRoom, Hyperlink }

/// <summary>
/// A chat message with an optional command, which runs when a player clicks the message. For example, "[1:42]Come!" joins room 42. Newer
/// clients may send commands that this one doesn't know, such as "[9:42]Come!", which shows only the text. Any other brackets are ordinary
/// text, as in "[7:30] Who plays?"
/// </summary>
/// <param name="myParams">Null if the message has no markup.</param>
/// <param name="myContent">The text without markup.</param>
public sealed partial record ChatCommand(ChatOperation myOperation, string[]? myParams, Colour myColor, string myContent)
{
    /// <summary>The web page that the message links to, or null if there is none that can be opened.</summary>
    public Uri? Page => myOperation == ChatOperation.Hyperlink ? WebPage.ParseUrl(string.Join(',', myParams!)) : null;

    /// <summary>The text that players see. It includes the linked address, so that they know which page they would open.</summary>
    public string DisplayText => $"{myContent} {Page}".Trim();

    /// <summary>Parses the first markup of a message and removes all markup from the text.</summary>
    public static ChatCommand Parse(string content, Func<ChatOperation, Colour> getColour)
    {
        var firstMarkup = MarkupRegex().Match(content);
        if (!firstMarkup.Success) return new(ChatOperation.None, null, getColour(ChatOperation.None), content);
        // The number is missing if the operation is unknown.
        _ = Enum.TryParse<ChatOperation>(firstMarkup.Groups[1].Value, out var operation);
        var parameters = operation == ChatOperation.None ? null : firstMarkup.Groups[2].Value.Split(',');
        return new(operation, parameters, getColour(operation), MarkupRegex().Replace(content, ""));
    }

    /// <summary>
    /// Matches the number of an operation and its parameters, or an unknown operation that is followed immediately by the text.
    /// </summary>
    [GeneratedRegex(@"\[([12]):([^\[\]]*)\]|^\[[03-9]:[^\[\]]*\](?=\S)")]
    private static partial Regex MarkupRegex();
}
