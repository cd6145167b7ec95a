using Common;

namespace Client;

/// <summary>How far a character has grown, counted from 1.</summary>
public sealed class AttachLevelUI : AttachLabelUI
{
    public override void Init(MyCharacter character)
    {
        base.Init(character);
        character.myCharacterEntity!.OnLevelUpdated += ShowLevel;
        ShowLevel(character.myCharacterEntity);
    }

    protected override void Unfollow()
    {
        base.Unfollow();
        if (myCharacter?.myCharacterEntity is { } entity) entity.OnLevelUpdated -= ShowLevel;
    }

    void ShowLevel(CharacterEntity entity) => myText.Content = $"{entity.Level + 1}";
}
