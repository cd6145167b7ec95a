using Common;
using Engine;

namespace Client;

/// <summary>Converts names to the text that players see. Markup in names is escaped.</summary>
public static class DisplayName
{
    /// <summary>
    /// Returns a player's name as shown on screen. Robots' names are translated. Players can't choose these, so their own names are never
    /// translated, even if they match a text key. A player without a name is shown as a new toy.
    /// </summary>
    public static string Of(string name) => RichText.Escape(LanguageManager.Instance.GetTextOrNull(Const.ROBOT_NAME_KEY + name) ?? name);

    /// <summary>Returns a character's name as shown on screen. Monsters' names are translated.</summary>
    public static string Of(CharacterEntity character) =>
        character.IsParticipant ? Of(character.Name) : LanguageManager.Instance.GetText(character.Name);
}
