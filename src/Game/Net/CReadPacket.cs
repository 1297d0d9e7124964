using System.Buffers.Binary;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;

namespace Harbour.Game;

/// <summary>A frame from the server with the values of its body. Features also fill one themselves to pass values on.</summary>
public sealed partial class CReadPacket : CPacket
{
    /// <summary>The values of the body; none when the body was no JSON object.</summary>
    public JsonMap? data;

    public CReadPacket()
    {
    }

    /// <summary>A frame that begins at the first byte.</summary>
    public CReadPacket(byte[] bytes, int count) : this(bytes, 0, count)
    {
    }

    internal CReadPacket(byte[] bytes, int start, int count) : base(
        BinaryPrimitives.ReadUInt32BigEndian(bytes.AsSpan(start + 4)), BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(start)))
    {
        stream = new MemoryStream(bytes, start, count, false, true);
    }

    /// <summary>The id that chooses the handler: the body's own "msgid", else the header's.</summary>
    public uint GetMessageID() => m_nPacketID;

    public string GetLogMessageID() => GetLogPacketID();

    /// <summary>Reads the body; its bytes aren't needed afterwards.</summary>
    public void ReadData()
    {
        if (stream == null || !stream.TryGetBuffer(out var frame))
            return;
        stream = null;
        var body = frame.AsSpan(HeaderSize, Math.Clamp(m_nPacketLen, HeaderSize, frame.Count) - HeaderSize).TrimEnd((byte)0);
        if (DataDefine.isPrintDebugInfo == DebugLevel.jsonData)
            GameDebug.LogError("原始数据" + Describe(body), DebugLevel.jsonData);

        var value = Jsontext.ReadeData(body);
        data = value as JsonMap;
        if (data != null && data.ContainsKey("msgid"))
            m_nPacketID = AscertainUtil.TryGetUint(data, "msgid", 0);
        else if (value == null && DataDefine.isPrintDebugInfo == DebugLevel.jsonData)
            GameDebug.LogError("json串不全misd" + Describe(body), DebugLevel.jsonData);
    }

    public int GetInt(string key) => Number(key, -1);

    public uint GetUint32(string key) => Number(key, 0u);

    public long GetLong(string key) => Number(key, -1L);

    public short GetShort(string key) => Number<short>(key, -1, tellMissing: false);

    public byte ReadByte(string key) => Number(key, byte.MaxValue);

    public float GetFloat(string key) => Number(key, -1f);

    public double GetDouble(string key) => Number(key, -1d);

    public string GetString(string key) => Find(key, true, out var value) ? Json.TextOf(value) : "";

    /// <summary>The value as a number: <paramref name="missing"/> when there is none, 0 when it is no such number.</summary>
    private T Number<T>(string key, T missing, bool tellMissing = true) where T : struct, INumber<T>
    {
        if (!Find(key, tellMissing, out var value))
            return missing;
        if (Json.TryNumber<T>(value, out var number))
            return number;
        GameDebug.LogError("string 不合法 + " + Json.TextOf(value), DebugLevel.Exception);
        return T.Zero;
    }

    private bool Find(string key, bool tellMissing, out object? value)
    {
        value = null;
        if (data == null || data.TryGetValue(key, out value))
            return data != null;
        if (tellMissing)
            GameDebug.LogError(key + " 键值不存在。。。。。", DebugLevel.Exception);
        return false;
    }

    /// <summary>The key that lets a player into the game doesn't belong into a log.</summary>
    private string Describe(ReadOnlySpan<byte> body) =>
        $"{m_nPacketID}{GetLogMessageID()}包长{m_nPacketLen}内容:{LoginKey().Replace(Encoding.UTF8.GetString(body), "$1*")}";

    [GeneratedRegex("(\"login_key\"\\s*:\\s*)[^,}]+")]
    private static partial Regex LoginKey();
}
