using Common;
using Engine;

namespace Client;

/// <summary>How far a character has grown, counted from 1.</summary>
public sealed class AttachLevelUI : AttachToCharacterUI
{
    public Text myText;

    public override void Init(MyCharacter character)
    {
        Unfollow();
        base.Init(character);
        character.myCharacterEntity!.OnLevelUpdated += ShowLevel;
        character.OnDie += Died;
        character.OnRelive += Relived;
        myText.Enabled = !character.myActionAgent.IsCurrentDie;
        ShowLevel(character.myCharacterEntity);
    }

    protected override void WhenDestroyed()
    {
        Unfollow();
        base.WhenDestroyed();
    }

    void Unfollow()
    {
        if (myCharacter == null) return;
        if (myCharacter.myCharacterEntity is { } entity) entity.OnLevelUpdated -= ShowLevel;
        myCharacter.OnDie -= Died;
        myCharacter.OnRelive -= Relived;
    }

    void ShowLevel(CharacterEntity entity) => myText.Content = $"{entity.Level + 1}";
    void Died(MyCharacter character, MyGameObject? killer) => myText.Enabled = false;
    void Relived(MyCharacter character) => myText.Enabled = true;
}
