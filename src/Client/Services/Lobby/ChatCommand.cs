using System.Text.RegularExpressions;
using Base;
using Engine;

namespace Client;

public enum ChatOperation { None, EnterRoom, Hyperlink }

/// <summary>
/// A chat message and what a click on it does: a click on "[1:42]Come!" joins room 42. Any other brackets are ordinary text.
/// </summary>
/// <param name="myParams">Null if the message has no markup.</param>
/// <param name="myContent">The text without markup.</param>
public sealed partial record ChatCommand(ChatOperation myOperation, string[]? myParams, Colour myColor, string myContent)
{
    /// <summary>The web page that the message links to, or null if there is none that can be opened.</summary>
    public Uri? Page => myOperation == ChatOperation.Hyperlink ? WebPage.ParseUrl(string.Join(',', myParams!)) : null;

    /// <summary>The text that players see. It includes the address of the linked page, so that nobody opens an unknown one.</summary>
    public string DisplayText => $"{myContent} {Page}".Trim();

    /// <summary>Parses the first markup of a message and removes all markup from the text.</summary>
    /// <param name="colourOf">Returns the colour of an operation.</param>
    public static ChatCommand Parse(string content, Func<ChatOperation, Colour> colourOf)
    {
        var first = Markup().Match(content);
        if (!first.Success) return new(ChatOperation.None, null, colourOf(ChatOperation.None), content);
        var operation = (ChatOperation)int.Parse(first.Groups[1].Value);
        return new(operation, first.Groups[2].Value.Split(','), colourOf(operation), Markup().Replace(content, ""));
    }

    /// <summary>Matches the number of an operation and its parameters.</summary>
    [GeneratedRegex(@"\[([12]):([^\[\]]*)\]")]
    private static partial Regex Markup();
}
