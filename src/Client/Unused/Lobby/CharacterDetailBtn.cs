using Engine;

namespace Client;

/// <summary>Opens the details of the toy on a tile.</summary>
public sealed class CharacterDetailBtn : Component
{
    public CharacterUnit myCharacterUnit;

    protected override void WhenCreated() =>
        Obj.WhenClicked(() => CharacterDetailPanel.Popup(myCharacterUnit.CharacterInfo.ClassId));
}
