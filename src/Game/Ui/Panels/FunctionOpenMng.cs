namespace Harbour.Game;

/// <summary>
/// Answers whether a function of the game is open to the player: by the table, by the role's level, or by the server's word.
/// </summary>
public sealed class FunctionOpenMng
{
    private const int OpenToAll = 0;
    private const int OpensByLevel = 1;

    /// <summary>The info word with the bits of functions 1 to 32; two more follow.</summary>
    private const int FirstWord = 841;
    private const int BitsOfWord = 32;
    private const int LastFunction = 96;

    private static FunctionOpenMng? instance;

    public static FunctionOpenMng GetInstance() => instance ??= new FunctionOpenMng();

    public bool GetFunctionOpen(int functionid)
    {
        if (Tables.Row<UnLockFunctionNode>(functionid) is not { } row)
        {
            GameDebug.LogError("功能解锁表中没有此ID" + functionid, DebugLevel.None);
            return false;
        }

        return row.unlock_system_type == OpensByLevel && playerData.GetInstance().selfData.level >= row.condition_parameter
            || DataDefine.isSkipFunction || row.unlock_system_type == OpenToAll || GetValu(functionid);
    }

    /// <summary>The server has opened the function.</summary>
    public bool GetValu(int id) => GetIndexbypos(WordOf(id), id - 1);

    /// <summary>Counts the function as opened by the server, until its next word.</summary>
    public void SetValue(int id) => playerData.GetInstance().infodata[WordOf(id)] |= 1u << (id - 1);

    public bool GetIndexbypos(int index, int pos) => (playerData.GetInstance().infodata[index] >> pos & 1) != 0;

    /// <summary>A shift takes a bit's place modulo 32 by itself, so only the word is left to find.</summary>
    private static int WordOf(int id) => id is > BitsOfWord and <= LastFunction ? FirstWord + (id - 1) / BitsOfWord : FirstWord;
}
