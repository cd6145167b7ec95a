using Common;
using Engine;

namespace Client;

/// <summary>Converts names to the text that players see. Markup in names is escaped.</summary>
public static class DisplayName
{
    /// <summary>
    /// Translates the names of robots, which no player can use. A player's name is never translated, even if it is the key of a text. A
    /// player without a name is shown as a new toy.
    /// </summary>
    public static string Of(string name) => RichText.Escape(LanguageManager.Instance.GetTextOrNull(Const.ROBOT_NAME_KEY + name) ?? name);

    /// <summary>Returns the name of a character. A monster's name is the key of a text.</summary>
    public static string Of(CharacterEntity character) =>
        character.IsParticipant ? Of(character.Name) : LanguageManager.Instance.GetText(character.Name);
}
