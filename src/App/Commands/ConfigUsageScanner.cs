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
sealed class ConfigUsageScanner : IConfigUsage
{
    /// <summary>How many bytes follow each instruction; those of two bytes begin with 0xFE and stand at 256 and more.</summary>
    static readonly byte[] operandSizes = GetOperandSizes();

    /// <summary>The instructions that read a member.</summary>
    static readonly int[] readOpCodes = [OpCodes.Ldfld.Value, OpCodes.Ldflda.Value, OpCodes.Call.Value, OpCodes.Callvirt.Value];

    readonly HashSet<(string Type, string Member)> readMembers = [];
    readonly HashSet<string> serverTypeNames = [];

    public unsafe ConfigUsageScanner()
    {
        foreach (var assembly in new[] { typeof(GameInfo).Assembly, typeof(Client.MeManager).Assembly, typeof(PracticeServer).Assembly })
        {
            // Not from the files: a published program is a single one.
            assembly.TryGetRawMetadata(out var start, out var length);
            var names = new MetadataReader(start, length);
            if (assembly == typeof(PracticeServer).Assembly)
                foreach (var type in names.TypeReferences) serverTypeNames.Add(names.GetString(names.GetTypeReference(type).Name));
            foreach (var handle in names.MethodDefinitions)
            {
                var definition = names.GetMethodDefinition(handle);
                if (definition.RelativeVirtualAddress == 0 || IsCheck(names, definition)) continue;
                var method = assembly.ManifestModule.ResolveMethod(MetadataTokens.GetToken(handle))!;
                Follow(names, method.GetMethodBody()!.GetILAsByteArray()!);
            }
        }
    }

    public bool IsRead(MemberInfo member)
    {
        var name = member is PropertyInfo ? $"get_{member.Name}" : member.Name;
        return readMembers.Contains((member.DeclaringType!.Name, name));
    }

    /// <summary>A server that knows only what a class is based on treats its things as such.</summary>
    public bool SupportsType(Type info)
    {
        if (info == typeof(EntityInfo)) return false;
        return serverTypeNames.Contains(info.Name) || serverTypeNames.Contains(info.Name.Replace("Info", "Entity")) || SupportsType(info.BaseType!);
    }

    public bool SupportsStep(SkillTriggerType step) => SkillStep.For(step) != null;

    public bool SupportsWeapon(WeaponInfo weapon) => weapon.Use == "" || WeaponUse.FindType(weapon.Use) != null;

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
            place += operandSizes[instruction];
            if (instruction == OpCodes.Switch.Value) place += 4 * BitConverter.ToInt32(code, operand);
            if (readOpCodes.Contains(instruction)) AddMember(names, MetadataTokens.EntityHandle(BitConverter.ToInt32(code, operand)));
        }
    }

    void AddMember(MetadataReader names, EntityHandle member)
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
                AddByName(names.GetTypeReference((TypeReferenceHandle)far.Parent).Name, far.Name);
                break;
        }

        void Add(TypeDefinitionHandle type, StringHandle name) => AddByName(names.GetTypeDefinition(type).Name, name);
        void AddByName(StringHandle type, StringHandle name) => readMembers.Add((names.GetString(type), names.GetString(name)));
    }

    static byte[] GetOperandSizes()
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
