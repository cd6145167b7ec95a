using Engine;

namespace Client;

/// <summary>Base class for the lists of game masters. Their rows are rebuilt after each answer of the server.</summary>
public abstract class GMListPanel : Component
{
    /// <summary>The parent of the rows.</summary>
    public SceneObject ItemSlot;
    public ScrollView ScrollView;

    protected void Fill<TRow, TRecord>(TRow template, IEnumerable<TRecord?> records, Action<TRow, TRecord> init)
        where TRow : Component
        where TRecord : class
    {
        UIUtils.DestroyChildren(ItemSlot);
        foreach (var record in records.OfType<TRecord>()) init(template.Obj.Copy<TRow>(ItemSlot), record);
        ScrollView.Position = new(0, 1);
    }
}
