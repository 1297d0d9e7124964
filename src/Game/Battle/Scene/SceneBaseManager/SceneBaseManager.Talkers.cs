using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// Who comes to talk, and where they stand for it: they look at each other, and nobody stands in them.
public partial class SceneBaseManager
{
    /// <summary>A hero of the task's, who fights along.</summary>
    public CharacterState? TemporaryHero;

    /// <summary>Who came because of the task, by their ids.</summary>
    protected readonly OrderedDictionary<long, SceneObject> npcList = [];

    /// <summary>What people talk about before the fight: it belongs into the picture.</summary>
    protected virtual IEnumerable<SceneObject> Subjects => [];

    private bool CreatTaskHero(IReadOnlyDictionary<long, int>? npcHero)
    {
        if (npcHero is not { Count: > 0 } || player is not { } hero)
            return false;
        var (id, level) = npcHero.First();
        var data = new MonsterData(id, level) { lvlRate = level, state = Modestatus.NpcPlayer, groupIndex = hero.groupIndex };
        if (CreateBattleHero(data, CharacterManager.GetOrCreate().Object) is not { } unit)
            return false;
        unit.Object.Position = hero.Object.Position + Vector3.UnitX;
        unit.Object.Position = BattleUtil.GetNearestNavPos(unit.Object, 0);
        unit.AddHpBar(true);
        unit.Object.AddComponent<DungeonNPC_AI>();
        if (temporaryBloodRata != 0)
            WatchHealth(TemporaryHero = unit, temporaryBloodRata, GuestHurt);
        Join(id, unit.Object);
        return true;
    }

    /// <summary>Somebody from town comes in, and stands beside the player's hero.</summary>
    /// <param name="keepsOut">They wait out of the picture while there are foes.</param>
    protected bool CreatTaskNPC(long npc, bool keepsOut = false)
    {
        if (npc == 0 || player is not { } hero)
            return false;
        if (DatasManager.Instance.GetData<NpcData>(npc) is not { } person)
        {
            GameDebug.LogError($"npc table not found id : {npc}", DebugLevel.None);
            return false;
        }

        if (Tables.Row<ModelNode>(person.modelid) is not { } model
            || ResourceManager.Instance.LoadPrefab(model.respath) is not { } template)
        {
            GameDebug.LogError($"model table not found id : {person.modelid}", DebugLevel.None);
            return false;
        }

        var made = template.Copy();
        made.Position = PlaceBeside(hero, hero.Object) ?? hero.Object.Position + Vector3.UnitX;
        made.Rotation = TalkPlace.Towards(made.Position, hero.Object.Position);
        var motion = made.GetOrAddComponent<NPCMotion>();
        (motion.ownTurn, motion.KeepsOut) = (180, keepsOut);
        Join(npc, made);
        return true;
    }

    /// <summary>Whoever comes a second time takes the place of the first.</summary>
    private void Join(long id, SceneObject who)
    {
        if (npcList.Remove(id, out var before) && before != null)
            before.Destroy();
        npcList.Add(id, who);
    }

    private Vector3? PlaceBeside(CharacterState hero, SceneObject who) => TalkPlace.Beside(hero.Object.Position, who.Position,
        [.. agents.Where(unit => unit != null && unit != hero && unit.Object != who).Select(static unit => unit.Object)
            .Concat(npcList.Values.Where(person => person != null && person != who)).Select(static other => other.Position)]);

    /// <summary>Those who talk look at each other, and nobody stands in them.</summary>
    protected void FaceEachOther()
    {
        if (player is not { isDie: false } hero)
            return;
        if (ThirdCamera.instance.Alive() is { } picture)
            picture.Partners = [.. npcList.Values.Append(isLastWord || npcList.Count == 0 ? bossCs.Alive()?.Object : null)
                .Concat(isLastWord ? [] : Subjects).Where(static partner => partner != null)!];
        if (GatherForLastWord(hero))
            return;
        MakeRoomForTalk(hero);
        var here = hero.Object.Position;
        foreach (var person in npcList.Values)
        {
            if (person != null)
                person.Rotation = TalkPlace.Towards(person.Position, here);
        }

        if ((npcList.Values.LastOrDefault(static person => person != null) ?? bossCs.Alive()?.Object) is { } partner)
            hero.Object.Rotation = TalkPlace.Towards(here, partner.Position);
    }

    /// <summary>A boss has something to say in the end: all stand around him. False where nobody does.</summary>
    private bool GatherForLastWord(CharacterState hero)
    {
        if (!isLastWord || bossCs.Alive() is not { Object.ActiveInTree: true } boss || GetComponent<Bodies>().Alive() is not { } bodies || ThirdCamera.instance.Alive() is not { } camera)
            return false;
        var friends = FriendsOf(hero).Where(static unit => unit.state != Modestatus.Tower).Select(static unit => unit.Object).ToArray();
        bodies.StandAround(boss.Object, hero.Object, friends, [.. npcList.Values.Where(guest => guest != null && !friends.Contains(guest))], camera.IntoPicture);
        camera.CutsToTalk = true;
        return true;
    }

    /// <summary>Friends who stand in somebody who talks step aside.</summary>
    private void MakeRoomForTalk(CharacterState hero)
    {
        foreach (var friend in FriendsOf(hero).ToArray())
        {
            if (npcList.Values.Where(person => person != null && person != friend.Object).Select(static person => person.Position).Append(hero.Object.Position)
                    .Any(place => Vector3.Distance(place, friend.Object.Position) < TalkPlace.Crowded) && PlaceBeside(hero, friend.Object) is { } free)
                friend.Object.Position = free;
        }
    }

    private IEnumerable<CharacterState> FriendsOf(CharacterState hero) => players.Union(friendly).Where(unit => unit.IsStanding() && unit != hero);

    private void SetNPCState(bool isEnable)
    {
        foreach (var person in npcList.Values)
        {
            if (person.Alive()?.GetComponent<NPCMotion>() is { } motion)
                motion.Enabled = isEnable;
            if (person.Alive()?.GetComponent<DungeonNPC_AI>() is { } mind)
                mind.Enabled = isEnable;
        }
    }
}
