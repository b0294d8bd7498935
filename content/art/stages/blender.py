"""Blender's library casts the rays, so the scripts that bake light run inside it."""
import importlib.util
import os
import shutil
import sys


def enter(script):
    """Starts the script again inside Blender, unless it runs there. Answers its arguments."""
    if 'bpy' not in sys.modules:
        if not shutil.which('blender'):
            sys.exit('This needs Blender 3.4, the package blender.')
        os.environ['PATH'] = '/usr/bin:' + os.environ['PATH']  # whose Python has the libraries that packages install
        command = ['blender', '-b', '-t', '2', '--python-exit-code', '1', '-P', script, '--', *sys.argv[1:]]
        os.execvp('blender', command)
    if not importlib.util.find_spec('numpy'):
        print('This needs numpy, the package python3-numpy.', file=sys.stderr, flush=True)
        os._exit(1)
    return sys.argv[sys.argv.index('--') + 1 :]


def leave():
    """Leaving the usual way trips over the worker processes."""
    sys.stdout.flush()
    os._exit(0)
