using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Lets the people of the main city be where the player can see them, and knows them by their number.</summary>
public sealed class NPCManager
{
    private const int Person = 2;

    /// <summary>How far the player sees them, squared.</summary>
    private const float Sight = 16 * 16;

    private static NPCManager? single;

    private readonly OrderedDictionary<long, SceneObject> npcCon = [];

    /// <summary>The places whose people are there now.</summary>
    private readonly HashSet<int> m_Npc_List = [];

    public static NPCManager GetSingle() => single ??= new NPCManager();

    /// <summary>Remembers who has come. One who is still there stays the one.</summary>
    public void CreateNpcModel(long npcid, SceneObject go)
    {
        if (npcCon.GetValueOrDefault(npcid) == null)
            npcCon[npcid] = go;
    }

    public SceneObject? GetNpcObj(long npcid)
    {
        if (npcCon.TryGetValue(npcid, out var person))
            return person;
        GameDebug.LogError($"this Npc Model Not Create npcid:{npcid} Please Check Secence Setting", DebugLevel.None);
        return null;
    }

    public List<int> GetNpcIdList() => [.. npcCon.Keys.Select(static id => (int)id)];

    /// <summary>Nobody is there any more: the next look finds all anew.</summary>
    public void ClearNpcList() => m_Npc_List.Clear();

    /// <summary>Begins to read how everybody in the city looks, so that they stand there when the player comes.</summary>
    public static void ReadAhead()
    {
        foreach (var place in Tables.Rows<MajorCityNode>())
        {
            if (IsThere(place) && DatasManager.Instance.GetData<NpcData>((int)place.td) is { } person
                && Tables.Row<ModelNode>(person.modelid)?.respath is { } path)
                Resources.ReadAhead<Model>("models/" + path[(path.LastIndexOf('/') + 1)..]);
        }
    }

    /// <summary>Brings the people around a point of the city, and sends the others away.</summary>
    public void UpdateCurNpc(float x, float y)
    {
        if (!GameLibrary.IsMajorScene())
            return;
        var places = QvDataNodeTable<SceneMapNode>.GetSingleton().DataNodeLists?.GetValueOrDefault("MajorCityTable");
        foreach (var place in Tables.Rows<MajorCityNode>())
        {
            if (!IsThere(place))
                continue;
            var (dx, dy) = (place.x - x, place.z - y);
            if (dx * dx + dy * dy > Sight)
            {
                if (m_Npc_List.Remove(place.key))
                    CreatePeople.Instance.DeleteNpc(place.key);
            }
            else if (m_Npc_List.Add(place.key))
            {
                CreatePeople.Instance.CreateNpc(place, places?.GetValueOrDefault(place.key)?.rotation ?? 0);
            }
        }
    }

    private static bool IsThere(MajorCityNode place) =>
        place.tp == Person && (place.after <= 0 || GameLibrary.LevelIsPass(place.after));
}
