using System.Text.RegularExpressions;
using Base;
using Engine;

namespace Client;

public enum ChatOperation { None, EnterRoom, Hyperlink }

/// <summary>
/// What a chat message says and what a click on it does: "[1:42]Come!" leads into the room 42. All other brackets are just words.
/// </summary>
/// <param name="myParams">None when the message has no parameters.</param>
/// <param name="myContent">The text without markup.</param>
public sealed partial record ChatCommand(ChatOperation myOperation, string[]? myParams, Colour myColor, string myContent)
{
    /// <summary>The page that it leads to, if there is one that can be opened.</summary>
    public Uri? Page => myOperation == ChatOperation.Hyperlink ? WebPage.ParseUrl(string.Join(',', myParams!)) : null;

    /// <summary>What players read. Nobody is led to a page whose address he hasn't seen.</summary>
    public string DisplayText => $"{myContent} {Page}".Trim();

    /// <summary>Reads the first markup of a message; all of them are taken out of the text.</summary>
    /// <param name="colourOf">The colour of an operation.</param>
    public static ChatCommand Parse(string content, Func<ChatOperation, Colour> colourOf)
    {
        var first = Markup().Match(content);
        if (!first.Success) return new(ChatOperation.None, null, colourOf(ChatOperation.None), content);
        var operation = (ChatOperation)int.Parse(first.Groups[1].Value);
        return new(operation, first.Groups[2].Value.Split(','), colourOf(operation), Markup().Replace(content, ""));
    }

    /// <summary>The number of an operation and its parameters.</summary>
    [GeneratedRegex(@"\[([12]):([^\[\]]*)\]")]
    private static partial Regex Markup();
}
