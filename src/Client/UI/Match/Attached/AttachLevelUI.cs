/*
 * Keeps a label's text equal to the character's level by rewriting it on each level event.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The level of a character, starting at 1.</summary>
public sealed class AttachLevelUI : AttachLabelUI
{
    public override void Init(MyCharacter character)
    {
        base.Init(character);
        var entity = character.myCharacterEntity!;
        this.Listen(entity, nameof(entity.OnLevelUpdated), ShowLevel);
        // The event covers only later changes.
        ShowLevel(entity);
    }

    void ShowLevel(CharacterEntity entity) => myText.Content = $"{entity.Level}";
}
