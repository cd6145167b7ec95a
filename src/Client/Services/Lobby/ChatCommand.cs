using System.Text.RegularExpressions;
using Base;
using Engine;

namespace Client;

public enum ChatOperation { None, EnterRoom, Hyperlink }

/// <summary>
/// A chat message with an optional command, which runs when a player clicks the message. For example, "[1:42]Come!" joins room 42. Only the
/// first brackets of a message can contain its command. Players see the text without any brackets.
/// </summary>
/// <param name="myParams">Null if the markup has no parameters.</param>
/// <param name="myContent">The text without markup.</param>
public sealed partial record ChatCommand(ChatOperation myOperation, string[]? myParams, Colour myColor, string myContent)
{
    /// <summary>The web page that the message links to, or null if there is none that can be opened.</summary>
    public Uri? Page =>
        myOperation == ChatOperation.Hyperlink && myParams != null ? WebPage.ParseUrl(string.Join(',', myParams)) : null;

    /// <summary>The text that players see. It includes the linked address, so that they know which page they would open.</summary>
    public string DisplayText => $"{myContent} {Page}".Trim();

    /// <summary>Parses the first markup of a message and removes all markup from the text.</summary>
    public static ChatCommand Parse(string content, Func<ChatOperation, Colour> getColour)
    {
        var markup = MarkupRegex().Match(content).Value.Trim('[', ']').Split(':', 2);
        var isKnown = int.TryParse(markup[0], out var number) && Enum.IsDefined((ChatOperation)number);
        var operation = isKnown ? (ChatOperation)number : ChatOperation.None;
        return new(operation, markup is [_, var parameters] ? parameters.Split(',') : null, getColour(operation),
            MarkupRegex().Replace(content, ""));
    }

    [GeneratedRegex(@"\[[^\[\]]*\]")]
    private static partial Regex MarkupRegex();
}
