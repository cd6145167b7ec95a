using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using Common;
using Server;

namespace App;

/// <summary>
/// Finds in the compiled program which members of records are read, and which classes the server names. So nobody has to keep a list of
/// what does nothing: a setting comes to life with the first line of code that reads it.
/// </summary>
sealed class ProgramUses : IUses
{
    /// <summary>How many bytes follow each instruction; those of two bytes begin with 0xFE and stand at 256 and more.</summary>
    static readonly byte[] operands = Operands();

    /// <summary>The instructions that read a member.</summary>
    static readonly int[] reading = [OpCodes.Ldfld.Value, OpCodes.Ldflda.Value, OpCodes.Call.Value, OpCodes.Callvirt.Value];

    readonly HashSet<(string Type, string Member)> read = [];
    readonly HashSet<string> servers = [];

    public unsafe ProgramUses()
    {
        foreach (var assembly in new[] { typeof(GameInfo).Assembly, typeof(Client.MeManager).Assembly, typeof(PracticeServer).Assembly })
        {
            // Not from the files: a published program is a single one.
            assembly.TryGetRawMetadata(out var start, out var length);
            var names = new MetadataReader(start, length);
            if (assembly == typeof(PracticeServer).Assembly)
                foreach (var type in names.TypeReferences) servers.Add(names.GetString(names.GetTypeReference(type).Name));
            foreach (var handle in names.MethodDefinitions)
            {
                var definition = names.GetMethodDefinition(handle);
                if (definition.RelativeVirtualAddress == 0 || IsCheck(names, definition)) continue;
                var method = assembly.ManifestModule.ResolveMethod(MetadataTokens.GetToken(handle))!;
                Follow(names, method.GetMethodBody()!.GetILAsByteArray()!);
            }
        }
    }

    public bool Reads(MemberInfo member)
    {
        var name = member is PropertyInfo ? $"get_{member.Name}" : member.Name;
        return read.Contains((member.DeclaringType!.Name, name));
    }

    /// <summary>A server that knows only what a class is based on treats its things as such.</summary>
    public bool Has(Type info)
    {
        if (info == typeof(EntityInfo)) return false;
        return servers.Contains(info.Name) || servers.Contains(info.Name.Replace("Info", "Entity")) || Has(info.BaseType!);
    }

    public bool Does(SkillTriggerType step) => SkillStep.For(step) != null;

    public bool CanUse(WeaponInfo weapon) => weapon.Use == "" || WeaponUse.Named(weapon.Use) != null;

    /// <summary>Who looks for mistakes reads everything.</summary>
    static bool IsCheck(MetadataReader names, MethodDefinition method) =>
        names.GetString(names.GetTypeDefinition(method.GetDeclaringType()).Name).EndsWith("Check", StringComparison.Ordinal);

    void Follow(MetadataReader names, byte[] code)
    {
        for (var place = 0; place < code.Length;)
        {
            int instruction = code[place++];
            if (instruction == 0xFE) instruction = 256 + code[place++];
            var operand = place;
            place += operands[instruction];
            if (instruction == OpCodes.Switch.Value) place += 4 * BitConverter.ToInt32(code, operand);
            if (reading.Contains(instruction)) Note(names, MetadataTokens.EntityHandle(BitConverter.ToInt32(code, operand)));
        }
    }

    void Note(MetadataReader names, EntityHandle member)
    {
        switch (member.Kind)
        {
            case HandleKind.FieldDefinition:
                var field = names.GetFieldDefinition((FieldDefinitionHandle)member);
                Add(field.GetDeclaringType(), field.Name);
                break;
            case HandleKind.MethodDefinition:
                var method = names.GetMethodDefinition((MethodDefinitionHandle)member);
                Add(method.GetDeclaringType(), method.Name);
                break;
            case HandleKind.MemberReference:
                var far = names.GetMemberReference((MemberReferenceHandle)member);
                if (far.Parent.Kind != HandleKind.TypeReference) break;
                AddOf(names.GetTypeReference((TypeReferenceHandle)far.Parent).Name, far.Name);
                break;
        }

        void Add(TypeDefinitionHandle type, StringHandle name) => AddOf(names.GetTypeDefinition(type).Name, name);
        void AddOf(StringHandle type, StringHandle name) => read.Add((names.GetString(type), names.GetString(name)));
    }

    static byte[] Operands()
    {
        var sizes = new byte[512];
        foreach (var field in typeof(OpCodes).GetFields(BindingFlags.Public | BindingFlags.Static))
        {
            var code = (OpCode)field.GetValue(null)!;
            sizes[code.Size == 1 ? code.Value : 256 + (code.Value & 0xFF)] = code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                _ => 4,
            };
        }
        return sizes;
    }
}
