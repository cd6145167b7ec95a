using Engine;

namespace Client;

/// <summary>Icon that is created from its template when it is shown for the first time.</summary>
public sealed class IconPrefab : Component
{
    public SceneObject myPrefab;

    SceneObject? myObj;

    public void SetVisible(bool value)
    {
        if (value) myObj ??= myPrefab.Copy(Obj);
        myObj?.Active = value;
    }
}
