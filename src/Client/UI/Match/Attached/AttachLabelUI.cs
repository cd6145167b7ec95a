using Engine;

namespace Client;

/// <summary>A label over a character, hidden while the character is knocked out.</summary>
public abstract class AttachLabelUI : AttachToCharacterUI
{
    public Text myText;

    public override void Init(MyCharacter character)
    {
        base.Init(character);
        this.Listen(character, nameof(character.OnDie), Died);
        this.Listen(character, nameof(character.OnRelive), Respawned);
        myText.Enabled = !character.myActionAgent.IsCurrentDie;
    }

    void Died(MyCharacter character, MyGameObject? killer) => myText.Enabled = false;
    void Respawned(MyCharacter character) => myText.Enabled = true;
}
