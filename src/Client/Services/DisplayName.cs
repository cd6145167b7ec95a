using Common;
using Engine;

namespace Client;

/// <summary>How names are shown, wherever they stand. What looks like a tag in one is shown as it is.</summary>
public static class DisplayName
{
    /// <summary>
    /// A person's name is never translated, even if it is the key of a text. A robot's is: nobody else can bear it. Who has none yet is
    /// seen too.
    /// </summary>
    public static string Of(string name) => RichText.Escape(LanguageManager.Instance.GetTextOrNull(Const.ROBOT_NAME_KEY + name) ?? name);

    /// <summary>A monster's name is the key of a text.</summary>
    public static string Of(CharacterEntity character) =>
        character.IsParticipant ? Of(character.Name) : LanguageManager.Instance.GetText(character.Name);
}
