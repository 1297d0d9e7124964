using System.Numerics;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// A program for the graphics card, made from two files of the engine. Where its values live is looked up once; a value that it
/// doesn't use is ignored.
/// </summary>
internal sealed class Shader
{
    private readonly uint id;
    private readonly Dictionary<string, int> places = [];

    /// <param name="name">Of the files, without ".vert" and ".frag".</param>
    /// <param name="kind">Words that both files can test with #ifdef.</param>
    public unsafe Shader(string name, string kind = "")
    {
        using var cost = FrameCost.Of("shader", name);
        fixed (byte* vertex = Text(name + ".vert", kind), fragment = Text(name + ".frag", kind))
            id = Rlgl.LoadShaderCode((sbyte*)vertex, (sbyte*)fragment);
        if (id == 0 || id == Rlgl.GetShaderIdDefault())
            throw new InvalidOperationException($"The graphics card refuses shader {name}");
    }

    public void Use() => Rlgl.EnableShader(id);

    /// <summary>The place of a value. To be kept, not asked for while drawing.</summary>
    public unsafe int Find(string value)
    {
        if (places.TryGetValue(value, out var place))
            return place;
        fixed (byte* name = System.Text.Encoding.ASCII.GetBytes(value + "\0"))
            return places[value] = Rlgl.GetLocationUniform(id, (sbyte*)name);
    }

    public static unsafe void Set(int place, float value) => Rlgl.SetUniform(place, &value, (int)ShaderUniformDataType.Float, 1);

    public static unsafe void Set(int place, int value) => Rlgl.SetUniform(place, &value, (int)ShaderUniformDataType.Int, 1);

    public static unsafe void Set(int place, Vector3 value) => Rlgl.SetUniform(place, &value, (int)ShaderUniformDataType.Vec3, 1);

    public static unsafe void Set(int place, Vector4 value) => Rlgl.SetUniform(place, &value, (int)ShaderUniformDataType.Vec4, 1);

    public static unsafe void Set(int place, ReadOnlySpan<Vector3> values)
    {
        fixed (Vector3* first = values)
            Rlgl.SetUniform(place, first, (int)ShaderUniformDataType.Vec3, values.Length);
    }

    public static unsafe void Set(int place, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* first = values)
            Rlgl.SetUniform(place, first, (int)ShaderUniformDataType.Vec4, values.Length);
    }

    public void Free() => Rlgl.UnloadShaderProgram(id);

    private static byte[] Text(string file, string kind)
    {
        var define = string.Concat(kind.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(word => $"#define {word}\n"));
        return System.Text.Encoding.UTF8.GetBytes("#version 330\n#extension GL_ARB_texture_gather : enable\n" + define
            + Include(file) + "\0");
    }

    private static string Include(string file)
    {
        using var stream = typeof(Shader).Assembly.GetManifestResourceStream(file)
            ?? throw new FileNotFoundException($"There is no shader {file}");
        const string include = "#include ";
        var lines = new StreamReader(stream).ReadToEnd().Split('\n');
        return string.Join('\n', lines.Select(line => line.StartsWith(include, StringComparison.Ordinal)
            ? Include(line[include.Length..].Trim()) : line));
    }
}
