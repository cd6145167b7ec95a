using System.Text.RegularExpressions;
using Base;
using Engine;

namespace Client;

public enum ChatOperation { None, EnterRoom, Hyperlink }

/// <summary>
/// A chat message with an optional command, which runs when a player clicks the message. For example, "[1:42]Come!" joins room 42. Any
/// other brackets are ordinary text.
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
        var operation = (ChatOperation)int.Parse(firstMarkup.Groups[1].Value);
        return new(operation, firstMarkup.Groups[2].Value.Split(','), getColour(operation), MarkupRegex().Replace(content, ""));
    }

    /// <summary>Matches the number of an operation and its parameters.</summary>
    [GeneratedRegex(@"\[([12]):([^\[\]]*)\]")]
    private static partial Regex MarkupRegex();
}
