namespace Harbour.Game;

public static partial class Algorithm
{
    /// <summary>Finds circles in what depends on what.</summary>
    public static class Graph
    {
        /// <summary>
        /// The groups of vertices that lead to each other, those that others lead to first. A vertex alone counts only if it
        /// leads to itself or <paramref name="includeSingleVertices"/> is set.
        /// </summary>
        public static IList<IList<K>> TarjanScc<K, V>(IDictionary<K, V> vertices, Func<K, K, bool>? keyEqualFunc,
            Func<V, IEnumerable<K>?> getSuccessorKeysFunc, bool includeSingleVertices) where K : notnull
        {
            var sccs = new List<IList<K>>();
            TarjanScc(vertices, keyEqualFunc, getSuccessorKeysFunc, includeSingleVertices, sccs);
            return sccs;
        }

        /// <summary>The same, into a list that is emptied first.</summary>
        public static void TarjanScc<K, V>(IDictionary<K, V> vertices, Func<K, K, bool>? keyEqualFunc,
            Func<V, IEnumerable<K>?> getSuccessorKeysFunc, bool includeSingleVertices, List<IList<K>> sccs) where K : notnull
        {
            ArgumentNullException.ThrowIfNull(vertices);
            ArgumentNullException.ThrowIfNull(getSuccessorKeysFunc);
            ArgumentNullException.ThrowIfNull(sccs);
            sccs.Clear();
            keyEqualFunc ??= EqualityComparer<K>.Default.Equals;
            new TarjanSccExecutor<K, V>(vertices, keyEqualFunc, getSuccessorKeysFunc, includeSingleVertices, sccs).Run();
        }

        private sealed class TarjanSccExecutor<K, V>(IDictionary<K, V> vertices, Func<K, K, bool> keyEqual,
            Func<V, IEnumerable<K>?> successorsOf, bool includeSingleVertices, List<IList<K>> sccs) where K : notnull
        {
            /// <summary>The order in which vertices were found.</summary>
            private readonly Dictionary<K, int> indices = [];

            /// <summary>The earliest vertex on the stack that a vertex leads back to.</summary>
            private readonly Dictionary<K, int> lowLinks = [];

            private readonly Stack<K> stack = new();
            private readonly HashSet<K> stackKeys = [];

            public void Run()
            {
                foreach (var key in vertices.Keys)
                {
                    if (!indices.ContainsKey(key))
                        Visit(key);
                }
            }

            private void Visit(K key)
            {
                var index = lowLinks[key] = indices[key] = indices.Count;
                stack.Push(key);
                stackKeys.Add(key);
                foreach (var next in successorsOf(vertices[key]) ?? [])
                {
                    if (!indices.TryGetValue(next, out var nextIndex))
                    {
                        Visit(next);
                        lowLinks[key] = Math.Min(lowLinks[key], lowLinks[next]);
                    }
                    else if (stackKeys.Contains(next))
                    {
                        lowLinks[key] = Math.Min(lowLinks[key], nextIndex);
                    }
                }

                if (lowLinks[key] == index)
                    Close(key);
            }

            /// <summary>Takes the group that began with this vertex off the stack.</summary>
            private void Close(K root)
            {
                var group = new List<K>();
                do
                {
                    var key = stack.Pop();
                    stackKeys.Remove(key);
                    group.Add(key);
                }
                while (!keyEqual(group[^1], root));

                if (group.Count > 1 || includeSingleVertices || (successorsOf(vertices[root])?.Contains(root) ?? false))
                    sccs.Add(group);
            }
        }
    }
}
