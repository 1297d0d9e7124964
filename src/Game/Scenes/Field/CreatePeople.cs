/*
 * Fills a shared map with people, statues and things to gather, and keeps watch while it is open.
 * In the main city, statues and things are put down at once, while people come and go with the
 * player's distance: LookAround asks NPCManager, which calls back into CreateNpc and DeleteNpc. On
 * other maps, people and things are all made at creation from the map's own table. NpcDic holds
 * the people by the key of their place, and NPCManager knows them by their type number.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Whoever and whatever else is on the shared maps.</summary>
public sealed partial class CreatePeople : Component
{
    private const float LookPeriod = 0.2f;
    private const int Statue = 10;
    private const int Thing = 7;
    private const int Person = 2;
    /// <summary>
    /// Both the highest index allowed and the number of statues that must stand before the server
    /// is asked.
    /// </summary>
    private const int StatueCount = 3;

    public static CreatePeople? instance;

    /// <summary>The city's statues, by the place in the arena that they honour.</summary>
    public OrderedDictionary<int, MajorCityStatue> MajorCityStatueDic = [];

    /// <summary>The people who stand there, by the key of their place.</summary>
    public OrderedDictionary<long, SceneObject> NpcDic = [];

    private SceneObject Npc;

    /// <summary>
    /// Makes the component when none is alive; reading the field instead never does.
    /// </summary>
    public static CreatePeople Instance => instance.Alive() ?? new SceneObject(nameof(CreatePeople)).AddComponent<CreatePeople>();

    /// <summary>Puts a person into their place. One who stands there already stays.</summary>
    public void CreateNpc(MajorCityNode place, float turn)
    {
        if (NpcDic.ContainsKey(place.key))
            return;
        if (DatasManager.Instance.GetData<NpcData>((int)place.td) is not { } person)
        {
            GameDebug.Log(place.td + " npc不存在", DebugLevel.None);
            return;
        }

        // Both lookups come before anything is stored, so a refused place leaves no entry in
        // NpcDic.
        if (Tables.Row<ModelNode>(person.modelid) is not { } model
            || EffectPool.Instance.Spawn(model.respath) is not { } made)
        {
            GameDebug.Log(person.modelid + "  模型不存在", DebugLevel.None);
            return;
        }

        made.SetParent(Npc, Keep.Local);
        made.Name = "Npc" + place.key;
        made.Position = new(place.x, place.y, place.z);
        made.Angles = new(0, turn, 0);
        // Zero or less leaves the body's scale as it was spawned.
        if (place.size > 0)
            made.LocalScale = new(place.size);
        // A body from the pool may already carry these components, so they are reused if there,
        // and their values written anew.
        made.GetOrAddComponent<NPCMotion>().ownTurn = turn;
        made.GetOrAddComponent<TaskNPC>().NPCID = place.td;
        NpcDic.Add(place.key, made);
        NPCManager.GetSingle().CreateNpcModel(place.td, made);
    }

    public void DeleteNpc(long key)
    {
        // A key without a person is passed over. That happens when CreateNpc has refused a place,
        // since NPCManager marks the place before it asks for the person.
        if (NpcDic.Remove(key, out var person))
            EffectPool.Instance.Despawn(person, true);
    }

    /// <summary>Prepares a statue's place. Once all are there, the server is asked whom they honour.</summary>
    public void CreateStatue(MajorCityNode place, float turn)
    {
        // The last digit of the type picks the statue: 23 gives 3, while 20 gives 0 and 24 gives
        // 4, which are both refused.
        var index = (int)(place.td % 10);
        if (index is < 1 or > StatueCount)
        {
            GameDebug.LogError("type_id有问题", DebugLevel.None);
            return;
        }

        var stand = new SceneObject("Statue_" + index, Object) { Position = new(place.x, place.y, place.z),
            Angles = new(0, turn, 0) };
        var statue = stand.AddComponent<MajorCityStatue>();
        statue.statueIndex = index;
        // Written by index, so a second place with the same digit replaces the first and doesn't
        // raise the count. The request needs 1, 2 and 3 all present.
        MajorCityStatueDic[index] = statue;
        if (MajorCityStatueDic.Count == StatueCount)
            MessageController.Instance.Send(MessageID.common_arena_rank_mode_req, C2SMessageType.ActiveWait);
    }

    protected override void OnCreated()
    {
        instance = this;
        // Must exist before CreateNeighbours below, which hangs people under it.
        Npc = new SceneObject("NpcParent", Object);
        // Forgets the places marked as peopled on an earlier map; a key left there would keep
        // UpdateCurNpc from creating that person here.
        NPCManager.GetSingle().ClearNpcList();
        playerData.GetInstance().NearRIarr.Clear();
        if (GameLibrary.IsMajorScene())
            CreateStatuesAndThings();
        else
            CreateNeighbours();
        CallEvery(LookAround, 0, LookPeriod);
    }

    /// <summary>Puts down a thing that tasks want gathered, mended or lit.</summary>
    public void CreateThing(MajorCityNode place, float turn)
    {
        // The type leads to a row, the row to a model, the model to a template. If one link is
        // missing, the place stays empty and a line is logged.
        if (Tables.Row<CollectNode>(place.td) is not { } row
            || Tables.Row<ModelNode>(row.model) is not { } model
            || ResourceManager.Instance.LoadPrefab(model.respath) is not { } template)
        {
            GameDebug.Log(place.td + " can't be put down", DebugLevel.None);
            return;
        }

        var made = template.Copy(Object);
        (made.Name, made.Position, made.Angles) = ("Thing" + place.key, new(place.x, place.y, place.z), new(0, turn, 0));
        made.AddComponent<TaskCollectPoint>().collectID = row.id;
    }

    private void CreateStatuesAndThings()
    {
        // Turns are kept in a separate table under the same keys; without a table or row, the turn
        // is 0 degrees. People in the city's rows are left to UpdateCurNpc.
        var turns = QvDataNodeTable<SceneMapNode>.GetSingleton().DataNodeLists?.GetValueOrDefault("MajorCityTable");
        foreach (var place in Tables.Rows<MajorCityNode>())
        {
            var turn = turns?.GetValueOrDefault(place.key)?.rotation ?? 0;
            if (place.tp == Statue)
                CreateStatue(place, turn);
            else if (place.tp == Thing)
                CreateThing(place, turn);
        }
    }

    /// <summary>On the open maps people and things stand where their table says.</summary>
    private void CreateNeighbours()
    {
        // The map's number leads to an index, and that to the name of the table with its places. A
        // gap on the way leaves the map without neighbours.
        var table = Tables.Row<MapInfoNode>(playerData.GetInstance().selfData.mapID)?.map_info is { } index
            ? Tables.Row<ScenceElementFileIndexTableNode>(index)?.filename : null;
        if (table is null || QvDataNodeTable<SceneMapNode>.GetSingleton().DataNodeLists?.GetValueOrDefault(table)
            is not { } places)
            return;
        foreach (var row in places.Values)
        {
            // Recast as a city place so that CreateNpc and CreateThing serve both kinds of map.
            var place = new MajorCityNode { key = row.ID, x = row.pos.X, y = row.pos.Y, z = row.pos.Z, td = (uint)row.type_id,
                tp = (uint)row.type };
            if (row.type == Person)
                CreateNpc(place, row.rotation);
            else if (row.type == Thing)
                CreateThing(place, row.rotation);
        }
    }

    private void LookAround()
    {
        // UpdateCurNpc calls its second argument y but compares it with a place's z, so the ground
        // position goes in. Outside the main city it returns at once.
        if (CharacterManager.playerCS.Alive() is { } player)
            NPCManager.GetSingle().UpdateCurNpc(player.Object.Position.X, player.Object.Position.Z);
        if (Control.GetUIObject(UIPanelID.UIDialogue) != null)
            MakeRoom(true); // others may have come since
    }
}

public sealed partial class ThirdCamera
{
    /// <summary>
    /// Reads the field and not Instance, so a camera's question doesn't bring a CreatePeople into
    /// being; without one the answer is null.
    /// </summary>
    private static partial IReadOnlyList<SceneObject>? Townspeople() => CreatePeople.instance.Alive()?.NpcDic.Values;

    private static partial bool Speaks(SceneObject unit) => unit.GetComponent<TaskNPC>() is { IsSpeaking: true };

    internal static partial SceneObject? Speaker() => NPCManager.GetSingle().GetNpcObj(TaskManager.Single().npcid);
}
