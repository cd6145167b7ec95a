using Engine;

namespace Client;

/// <summary>Tells all about the toy of a tile.</summary>
public sealed class CharacterDetailBtn : Component
{
    public CharacterUnit myCharacterUnit;

    protected override void WhenCreated() => Obj.WhenClicked(() =>
    {
        var toy = myCharacterUnit.CharacterInfo.ClassId;
        CharacterDetailPanel.Popup(toy, look: toy);
    });
}
