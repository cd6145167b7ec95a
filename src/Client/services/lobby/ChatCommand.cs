using System.Text.RegularExpressions;
using Base;

namespace Client;

public enum ChatOperation { None, EnterRoom, Hyperlink }

/// <summary>What a chat message says and what a click on it does: "[1:42]Come!" leads into the room 42.</summary>
/// <param name="myParams">None when the message has no parameters.</param>
/// <param name="myContent">The text without markup.</param>
public sealed partial record ChatCommand(ChatOperation myOperation, string[]? myParams, Colour myColor, string myContent)
{
    /// <summary>Reads the first markup of a message; all of them are taken out of the text.</summary>
    /// <param name="colourOf">The colour of an operation.</param>
    public static ChatCommand Parse(string content, Func<ChatOperation, Colour> colourOf)
    {
        var (operation, parameters) = (ChatOperation.None, (string[]?)null);
        if (Markup().Match(content) is { Success: true } first)
        {
            var inner = first.Value[1..^1];
            var colon = inner.IndexOf(':');
            if (int.TryParse(colon < 0 ? inner : inner[..colon], out var number) && Enum.IsDefined((ChatOperation)number)) operation = (ChatOperation)number;
            if (colon >= 0) parameters = inner[(colon + 1)..].Split(',');
        }
        return new(operation, parameters, colourOf(operation), Markup().Replace(content, ""));
    }

    [GeneratedRegex(@"\[[^\[\]]*\]")]
    private static partial Regex Markup();
}
