namespace Common;

/// <summary>Converts records to bytes and back. Failures are logged and return null.</summary>
public static class SerializeUtils
{
    static readonly ObjectPool<MyBinaryWriter> writers = new();
    static readonly ObjectPool<MyBinaryReader> readers = new();

    /// <summary>Creates an empty record, or returns null for the id 0. An unknown id is logged and returns null too.</summary>
    public static MySerializable? CreateObject(int id)
    {
        if (id == 0) return null;
        var record = RecordClasses.Create(id);
        if (record == null) LogUtils.Error(Undefined((SerializeType)id));
        return record;
    }

    public static ushort GetSerializeType(MySerializable? record)
    {
        if (record == null) return 0;
        var id = record.SerializeType;
        if (id == 0) LogUtils.Error(Undefined(record.GetType().FullName));
        return (ushort)id;
    }

    public static byte[]? Serialize(MySerializable? record)
    {
        var writer = writers.Rent();
        try
        {
            writer.Write(record);
            return writer.WrittenSpan.ToArray();
        }
        catch (Exception e)
        {
            LogUtils.Error($"{record?.GetType().Name} can't be written: {e.Message}");
            return null;
        }
        finally
        {
            writer.Clear();
            writers.Return(writer);
        }
    }

    public static MySerializable? Deserialize(byte[] bytes) => Deserialize(bytes, 0, bytes.Length);

    public static MySerializable? Deserialize(byte[] bytes, int offset, int count)
    {
        var reader = readers.Rent();
        try
        {
            reader.Open(bytes, offset, count);
            var record = CreateObject(reader.ReadUInt16());
            record?.DeSerialize(reader);
            return record;
        }
        catch (Exception e)
        {
            LogUtils.Error($"A payload of {count} bytes can't be read: {e.Message}");
            return null;
        }
        finally
        {
            reader.Open([], 0, 0);
            readers.Return(reader);
        }
    }

    /// <param name="type">A type id or the name of a class.</param>
    internal static string Undefined(object? type) => $"序列化对象类型{type}未定义";
}
